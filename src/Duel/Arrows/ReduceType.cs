namespace Kelthorn.Arrows;

/// <summary>When a status effect counts down its turns.</summary>
public enum ReduceType
{
    OnTurnBegin = 0,
    OnTurnEnd = 1,

    /// <summary>When the effect's action in this turn has ended.</summary>
    OnDuration = 2,
}
