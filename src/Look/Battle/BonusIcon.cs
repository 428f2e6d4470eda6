namespace Kelthorn.Look;

/// <summary>Icons for the effects of bonus boxes.</summary>
public enum BonusIcon
{
    /// <summary>Damages the opponent.</summary>
    Strike,

    /// <summary>Heals the archer who hits the box.</summary>
    Heal,

    /// <summary>Takes health from both archers and puts it into a heart that either of them can win.</summary>
    Heart,

    /// <summary>Gives both archers the same health.</summary>
    Level,
}
