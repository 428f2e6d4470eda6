namespace Kelthorn.Menus;

/// <summary>Purposes for which the versus page can open: to search for an opponent or to show the result of a battle.</summary>
public enum VersusEntry
{
    Searching = 0,

    /// <summary>The versus page does nothing. Used for battles that start without opening it.</summary>
    Entering = 1,
    Win = 2,
    Lose = 3,

    /// <summary>Defeat because the player left the battle or was disconnected.</summary>
    TechLose = 4,
    SearchingFriend = 5,
}
