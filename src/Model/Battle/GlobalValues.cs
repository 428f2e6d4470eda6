using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Constants that apply to the whole game.</summary>
public static class GlobalValues
{
    /// <summary>Number of zones on the level map.</summary>
    public const int ZoneCount = 17;

    /// <summary>Number of arenas. Training and battles with a friend don't count.</summary>
    public const int ArenaCount = 8;

    /// <summary>Number of emojis that a player can take into a battle.</summary>
    public const int EmojiSlotCount = 9;

    /// <summary>Number of phrases that a player can take into a battle.</summary>
    public const int PhraseSlotCount = 6;

    public const int TrainingArenaId = 0;

    /// <summary>Arena ID of battles with a friend, both on one device and online.</summary>
    public const int FriendOfflineArenaId = -1;

    /// <summary>Position of the first arena's card on the arena page, counted from 0. The other arenas follow.</summary>
    public const int FirstArenaRouletteSlot = 2;

    public const float DefaultGravity = 5;

    /// <summary>How long the opponent can be out of contact before they count as disconnected, in seconds.</summary>
    public const float NetworkWait = 8;

    /// <summary>Replaces <see cref="NetworkWait"/> until the battle has started, in seconds.</summary>
    public const float NetworkWaitBeforeStart = 3;

    /// <summary>How long a player can switch away from an online battle, in seconds. After that, the battle is lost.</summary>
    public const float MaxSuspendTime = 20;

    /// <summary>Minimum horizontal drag that takes an item out of a list on the customisation and quiver pages.</summary>
    public const float DragTakeMinX = 1;

    /// <summary>Maximum vertical drag that takes an item out of a list on the customisation and quiver pages.</summary>
    public const float DragTakeMaxY = 10;

    public static WindParams DefaultWind => new(Min: 0, Max: 5, Chance: 0.85f, IsEnabled: true);

    /// <summary>Range of the delay before the first turn of a battle against a bot, in seconds.</summary>
    public static Pair<float, float> BotRoundStartDelay => new(3, 5);
}
