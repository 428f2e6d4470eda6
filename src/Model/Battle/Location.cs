using PolyType;

namespace Kelthorn.Battle;

/// <summary>Identifies an archer in a round.</summary>
/// <param name="Side">Side of the field on which the archer stands.</param>
/// <param name="Num">Index of the archer among those on the same side.</param>
[method: ConstructorShape]
public readonly record struct Location(Side Side, byte Num)
{
    public Location(Side side, int num) : this(side, (byte)num) { }

    public override string ToString() => $"{Side}: {Num}";
}
