using Kelthorn.Battle;
using Kelthorn.Level;

namespace Kelthorn.Menus;

/// <summary>Data passed between the menus and the battles.</summary>
public static class BattleHandover
{
    /// <summary>Purpose for which the versus page opens next time, such as searching for an opponent.</summary>
    public static VersusEntry EntryState { get; set; }

    /// <summary>Page that the menus open with. Set this before loading the menu scene.</summary>
    public static MenuEntryMode EntryMode { get; set; }

    /// <summary>
    /// Arena number of the next or most recent battle, starting at 1. It is -1 for a battle with a friend and -2 for training.
    /// </summary>
    public static int ArenaIndex { get; set; }

    /// <summary>
    /// Mode of the next or most recent battle. Null if there hasn't been one, or if the tournament page has already reacted to it.
    /// </summary>
    public static GameMode? PendingGameMode { get; set; }

    /// <summary>
    /// Whether the most recent online battle with a friend was called off before it began. If so, the menus show a message.
    /// </summary>
    public static bool WasFriendDuelCancelled { get; set; }

    /// <summary>
    /// Whether the game was closed during the most recent duel, which therefore counts as lost. If so, the menus show a message.
    /// </summary>
    public static bool WasDuelLeft { get; set; }

    /// <summary>World of the most recent battle, or null if there hasn't been one.</summary>
    public static World? LastLevelWorld { get; set; }

    /// <summary>
    /// Nominal distance between the archers in the most recent battle, in world units. The actual distance varies slightly at random.
    /// </summary>
    public static int LastLevelDistance { get; set; }
}
