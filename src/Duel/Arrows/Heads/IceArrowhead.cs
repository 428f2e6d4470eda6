namespace Kelthorn.Arrows;

/// <summary>Behaviour of the ice arrow: damages and freezes archers. A shield stops the damage, but not the freezing.</summary>
public sealed class IceArrowhead(ArrowController arrow, float bowDamage, ArrowheadParams parameters)
    : SpreadingArrowhead(arrow, SpreadKind.Ice, ((Ice)parameters.Other).Spreads, CreateEffect((Ice)parameters.Other))
{
    public override ArrowheadType Type => ArrowheadType.Ice;

    protected override float Damage { get; } = BaseDamage(parameters, bowDamage);

    private static FreezePostEffect CreateEffect(Ice ice) => new(
        new(ice.PostDur, KeepType.Givable, Single: false, EffectSourceType.Arrow_Ice, Damage: 0),
        ice.Tremor);
}
