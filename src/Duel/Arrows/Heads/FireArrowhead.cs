namespace Kelthorn.Arrows;

/// <summary>A shield only smoulders where it hits.</summary>
public sealed class FireArrowhead(ArrowController arrow, float bowDamage, ArrowheadParams numbers) : DefaultArrowhead(arrow, ArrowheadType.Fire, bowDamage, numbers)
{
    public override float GetShieldLoss(float damage) => 1;
}
