namespace Kelthorn.Arrows;

/// <summary>What a <see cref="SpreadController"/> spreads along the ground.</summary>
public enum SpreadKind
{
    Fire = 0,
    Ice = 1,
}
