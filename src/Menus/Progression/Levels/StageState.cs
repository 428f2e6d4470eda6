namespace Kelthorn.Progression;

/// <summary>State of a level on the level map, relative to the highest level whose reward the player has claimed.</summary>
public enum StageState
{
    /// <summary>A level before the current one.</summary>
    Done = 0,

    /// <summary>The highest level whose reward the player has claimed.</summary>
    Current = 1,

    /// <summary>Any level after the current one.</summary>
    Next = 2,
}
