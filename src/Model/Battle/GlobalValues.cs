using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Game-wide constants.</summary>
public static class GlobalValues
{
    /// <summary>Number of zones on the level map.</summary>
    public const int ZoneCount = 17;

    /// <summary>Number of regular arenas, excluding training and battles with a friend.</summary>
    public const int ArenaCount = 8;

    /// <summary>Number of emojis that a player can take into a battle.</summary>
    public const int EmojiSlotCount = 9;

    /// <summary>Number of phrases that a player can take into a battle.</summary>
    public const int PhraseSlotCount = 6;

    public const int TrainingArenaId = 0;

    /// <summary>Arena ID of battles with a friend, both on one device and online.</summary>
    public const int FriendOfflineArenaId = -1;

    /// <summary>
    /// Index of the first regular arena's card on the arena page. The cards for training and battles with a friend come before it.
    /// </summary>
    public const int FirstArenaRouletteSlot = 2;

    public const float DefaultGravity = 5;

    /// <summary>Network timeout after which a player counts as disconnected, in seconds.</summary>
    public const float NetworkWait = 8;

    /// <summary>Shorter <see cref="NetworkWait"/> used until the battle has started, in seconds.</summary>
    public const float NetworkWaitBeforeStart = 3;

    /// <summary>
    /// Maximum time that the game can be suspended during an online battle, in seconds. After a longer pause, the player counts as
    /// disconnected and loses.
    /// </summary>
    public const float MaxSuspendTime = 20;

    /// <summary>
    /// Minimum horizontal drag that takes an item out of a list on the customisation and quiver pages. Not used at present.
    /// </summary>
    public const float DragTakeMinX = 1;

    /// <summary>
    /// Maximum vertical drag that takes an item out of a list on the customisation and quiver pages. Not used at present.
    /// </summary>
    public const float DragTakeMaxY = 10;

    public static WindParams DefaultWind => new(Min: 0, Max: 5, Chance: 0.85f, IsEnabled: true);

    /// <summary>Minimum and maximum delay before the first turn of a battle against a bot, in seconds.</summary>
    public static Pair<float, float> BotRoundStartDelay => new(3, 5);
}
