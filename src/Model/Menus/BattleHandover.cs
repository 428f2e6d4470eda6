using Kelthorn.Battle;
using Kelthorn.Level;

namespace Kelthorn.Menus;

/// <summary>What the menus hand to the next battle, and the battle to the menus. The pages concerned have it under the same names.</summary>
public static class BattleHandover
{
    /// <summary>What the versus page does when it opens.</summary>
    public static VersusEntry EntryState { get; set; }

    /// <summary>Where the menus open. Who loads the scene sets it before.</summary>
    public static MenuEntryMode EntryMode { get; set; }

    /// <summary>Of the coming or the last battle; -1 is a friend's, -2 training.</summary>
    public static int ArenaIndex { get; set; }

    /// <summary>Of the coming or the last battle.</summary>
    public static GameMode? PendingGameMode { get; set; }

    /// <summary>The duel with a friend was over before it began: the menus say so.</summary>
    public static bool HasFriendGone { get; set; }

    /// <summary>The game was closed in the middle of the last duel, which is lost by that: the menus say so.</summary>
    public static bool WasDuelLeft { get; set; }

    public static World? LastLevelWorld { get; set; }

    /// <summary>As it was drawn, before it was moved a little.</summary>
    public static int LastLevelDistance { get; set; }
}
