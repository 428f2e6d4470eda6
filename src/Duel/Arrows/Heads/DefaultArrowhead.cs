using Kelthorn.Battle;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>Behaviour of plain arrows: damages the target and has no other effect.</summary>
public class DefaultArrowhead(ArrowController arrow, ArrowheadType type, float bowDamage, ArrowheadParams parameters) : Arrowhead(arrow)
{
    private readonly float damage = BaseDamage(parameters, bowDamage);
    private readonly DamageKind kind = parameters.Other is Empty { IsSubArrow: true } ? DamageKind.Cluster : DamageKind.ArrowRegular;

    public override ArrowheadType Type => type;

    /// <summary>Whether the most recent hit was on a bird. The camera then follows the bird as it falls.</summary>
    public bool HasHitBird { get; private set; }

    public override float GetMaxDamage(float headFactor) => (damage * headFactor).Round();

    protected override float OnHit(HitInfo info, IDamageReceiver receiver)
    {
        HasHitBird = info.IsBird;
        ShowHit(info);
        return receiver.TakeHit(new Damage(damage), CreateDamageData(info, kind), Arrow, null);
    }
}
