namespace Kelthorn.Arrows;

/// <summary>When a lasting effect has one turn less.</summary>
public enum ReduceType
{
    OnTurnBegin = 0,
    OnTurnEnd = 1,

    /// <summary>When it has done in this turn what it does.</summary>
    OnDuration = 2,
}
