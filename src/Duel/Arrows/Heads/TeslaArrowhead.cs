namespace Kelthorn.Arrows;

/// <summary>Its blow spends itself in the shield; only what strikes the archer through it is felt.</summary>
public sealed class TeslaArrowhead(ArrowController arrow, float bowDamage, ArrowheadParams numbers) : DefaultArrowhead(arrow, ArrowheadType.Tesla, bowDamage, numbers)
{
    public override bool IsFeltThroughShield(PostEffect? effect) => effect is not null;
}
