using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Numbers that hold in the whole game.</summary>
public static class GlobalValues
{
    /// <summary>Panels of the level map.</summary>
    public const int ZoneCount = 17;

    /// <summary>Panels of the tournament page.</summary>
    public const int ArenaCount = 8;

    /// <summary>What a player can say in a battle.</summary>
    public const int EmojiSlotCount = 9, PhraseSlotCount = 6;

    public const int TrainingArenaId = 0;

    /// <summary>Two players at one machine.</summary>
    public const int FriendOfflineArenaId = -1;

    /// <summary>Where the first arena stands on the tournament page; the others follow.</summary>
    public const int FirstArenaRouletteSlot = 2;

    public const float DefaultGravity = 5;

    /// <summary>Seconds.</summary>
    public const float NetworkWait = 8, NetworkWaitBeforeStart = 3;

    /// <summary>Seconds after which a battle that was left for another program is lost.</summary>
    public const float MaxSuspendTime = 20;

    /// <summary>In lists of the customization and the quiver: a drag this long to the side, and no longer up or down, takes a thing out.</summary>
    public const float DragTakeMinX = 1, DragTakeMaxY = 10;

    public static WindParams DefaultWind => new(Min: 0, Max: 5, Chance: 0.85f, IsEnabled: true);

    /// <summary>Seconds between the look at both archers and the first turn against a bot.</summary>
    public static Pair<float, float> BotRoundStartDelay => new(3, 5);
}
