namespace Kelthorn.Menus;

/// <summary>What the versus page does when it opens: its <c>State</c> for those who can't name a page.</summary>
public enum VersusEntry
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
