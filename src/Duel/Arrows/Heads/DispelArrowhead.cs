namespace Kelthorn.Arrows;

/// <summary>Finds the effects on the archers as they were when it was shot.</summary>
public sealed class DispelArrowhead(ArrowController arrow, float bowDamage, ArrowheadParams numbers) : DefaultArrowhead(arrow, ArrowheadType.Dispel, bowDamage, numbers)
{
    public override bool HoldsEffects => true;
}
