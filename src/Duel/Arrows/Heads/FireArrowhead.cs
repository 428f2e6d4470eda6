namespace Kelthorn.Arrows;

/// <summary>Sets archers on fire. The hit itself does no damage, and a shield only loses one point.</summary>
public sealed class FireArrowhead(ArrowController arrow, float bowDamage, ArrowheadParams numbers)
    : SpreadingArrowhead(arrow, SpreadKind.Fire, ((Fire)numbers.Other).Spreads, Burn((Fire)numbers.Other, BaseDamage(numbers, bowDamage)))
{
    public override ArrowheadType Type => ArrowheadType.Fire;

    public override float GetShieldLoss(float damage) => 1;

    /// <summary>Creates the burning effect, which spreads its damage over several turns.</summary>
    private static FirePostEffect Burn(Fire fire, float damage)
    {
        float bite = damage * fire.PostDamageRate / fire.PostDur;
        return new(new(fire.PostDur, KeepType.Givable, Single: false, EffectSourceType.Arrow_Fire, bite), bite);
    }
}
