namespace Kelthorn.Arrows;

/// <summary>Determines when the number of turns left on a status effect is reduced.</summary>
public enum ReduceType
{
    OnTurnBegin = 0,
    OnTurnEnd = 1,

    /// <summary>When the effect has finished acting on the archer in this turn, for example by dealing damage.</summary>
    OnDuration = 2,
}
