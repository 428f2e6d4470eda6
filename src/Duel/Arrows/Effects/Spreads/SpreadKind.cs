namespace Kelthorn.Arrows;

/// <summary>What spreads over the ground.</summary>
public enum SpreadKind
{
    Fire = 0,
    Ice = 1,
}
