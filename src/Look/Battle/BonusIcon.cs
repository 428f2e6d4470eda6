namespace Kelthorn.Look;

/// <summary>Icons on bonus boxes, which show what a box does.</summary>
public enum BonusIcon
{
    /// <summary>Skull, for a bonus that wounds the opponent.</summary>
    Strike,

    /// <summary>Heart with a plus sign, for a bonus that heals the archer who hits the box.</summary>
    Heal,

    /// <summary>
    /// Cracked heart, for a bonus that takes health from both archers and puts it into a heart that either of them can win.
    /// </summary>
    Heart,

    /// <summary>Equals sign, for a bonus that gives both archers the same health.</summary>
    Level,
}
