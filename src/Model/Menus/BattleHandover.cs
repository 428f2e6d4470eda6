using Kelthorn.Battle;
using Kelthorn.Level;

namespace Kelthorn.Menus;

/// <summary>Data that the menus and the battles pass to each other.</summary>
public static class BattleHandover
{
    /// <summary>What the versus page does the next time it opens.</summary>
    public static VersusEntry EntryState { get; set; }

    /// <summary>First page that the menus show. Set this before loading their scene.</summary>
    public static MenuEntryMode EntryMode { get; set; }

    /// <summary>Arena number of the next or most recent battle, starting at 1. -1 is a battle with a friend, and -2 is training.</summary>
    public static int ArenaIndex { get; set; }

    /// <summary>Mode of the next or most recent battle, or null if there hasn't been one.</summary>
    public static GameMode? PendingGameMode { get; set; }

    /// <summary>Whether the last online battle with a friend was called off before it began. The menus then show a message.</summary>
    public static bool WasFriendDuelCancelled { get; set; }

    /// <summary>
    /// Whether the game was closed in the middle of the last duel, which therefore counts as lost. The menus then show a message.
    /// </summary>
    public static bool WasDuelLeft { get; set; }

    /// <summary>World of the most recent battle, or null if there hasn't been one.</summary>
    public static World? LastLevelWorld { get; set; }

    /// <summary>
    /// Nominal distance between the archers in the most recent battle, in world units. The actual distance varies slightly at random.
    /// </summary>
    public static int LastLevelDistance { get; set; }
}
