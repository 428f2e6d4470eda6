using Kelthorn.Battle;
using Kelthorn.Level;

namespace Kelthorn.Menus;

/// <summary>Will bring opponents together and show who has won; so far it keeps what the next one has to know.</summary>
public static class VersusScreen
{
    /// <summary>What the page does when it opens.</summary>
    public enum State
    {
        Searching = 0,

        /// <summary>Nothing: the battle bypasses the page.</summary>
        Entering = 1,
        Win = 2,
        Lose = 3,

        /// <summary>Left, or lost by the connection.</summary>
        TechLose = 4,
        SearchingFriend = 5,
    }

    public static State EntryState { get; set; }

    /// <summary>Of the coming or the last battle; -1 is a friend's, -2 training.</summary>
    public static int ArenaIndex { get; set; }

    /// <summary>Of the coming or the last battle.</summary>
    public static GameMode? PendingGameMode { get; set; }

    public static World? LastLevelWorld { get; set; }

    /// <summary>As it was drawn, before it was moved a little.</summary>
    public static int LastLevelDistance { get; set; }

    public static void SetEntry(int arena, State state) => (ArenaIndex, EntryState) = (arena, state);
}
