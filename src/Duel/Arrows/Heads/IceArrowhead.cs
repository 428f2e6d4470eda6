namespace Kelthorn.Arrows;

/// <summary>Damages and freezes archers. A shield stops the damage, but not the cold.</summary>
public sealed class IceArrowhead(ArrowController arrow, float bowDamage, ArrowheadParams numbers)
    : SpreadingArrowhead(arrow, SpreadKind.Ice, ((Ice)numbers.Other).Spreads, Freeze((Ice)numbers.Other))
{
    public override ArrowheadType Type => ArrowheadType.Ice;

    protected override float Damage { get; } = BaseDamage(numbers, bowDamage);

    private static FreezePostEffect Freeze(Ice ice) => new(
        new(ice.PostDur, KeepType.Givable, Single: false, EffectSourceType.Arrow_Ice, Damage: 0),
        ice.Tremor);
}
