using PolyType;

namespace Kelthorn.Battle;

/// <summary>An archer's place in the round.</summary>
/// <param name="Side">Where it stands.</param>
/// <param name="Num">Its index among the archers of that side.</param>
[method: ConstructorShape]
public readonly record struct Location(Side Side, byte Num)
{
    public Location(Side side, int num) : this(side, (byte)num) { }

    public override string ToString() => $"{Side}: {Num}";
}
