namespace Kelthorn.Arrows;

/// <summary>
/// Behaviour of the fire arrow: sets archers on fire. The hit itself does no damage, and a shield only loses one health point.
/// </summary>
public sealed class FireArrowhead(ArrowController arrow, float bowDamage, ArrowheadParams parameters)
    : SpreadingArrowhead(arrow, SpreadKind.Fire, ((Fire)parameters.Other).Spreads, CreateEffect((Fire)parameters.Other, BaseDamage(parameters, bowDamage)))
{
    public override ArrowheadType Type => ArrowheadType.Fire;

    public override float GetShieldLoss(float damage) => 1;

    /// <summary>Creates the burning effect, with the total damage divided evenly between its turns.</summary>
    private static FirePostEffect CreateEffect(Fire fire, float damage)
    {
        float damagePerTurn = damage * fire.PostDamageRate / fire.PostDur;
        return new(new(fire.PostDur, KeepType.Givable, Single: false, EffectSourceType.Arrow_Fire, damagePerTurn), damagePerTurn);
    }
}
