namespace Kelthorn.Progression;

/// <summary>State of a level on the map, relative to the last level whose reward the player has claimed.</summary>
public enum StageState
{
    /// <summary>A level before the current one.</summary>
    Done = 0,

    /// <summary>The last level whose reward the player has claimed.</summary>
    Current = 1,

    /// <summary>Any level after the current one.</summary>
    Next = 2,
}
