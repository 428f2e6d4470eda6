namespace Kelthorn.Progression;

/// <summary>Where a level is on the map, as seen from the last one whose reward the player has fetched.</summary>
public enum StageState
{
    Done = 0,
    Current = 1,
    Next = 2,
}
