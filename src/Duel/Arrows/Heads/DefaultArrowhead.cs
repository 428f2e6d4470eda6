using Kelthorn.Battle;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>Hurts what it hits, and nothing else.</summary>
public class DefaultArrowhead(ArrowController arrow, ArrowheadType type, float bowDamage, ArrowheadParams numbers) : Arrowhead(arrow)
{
    private readonly float damage = BaseDamage(numbers, bowDamage);
    private readonly DamageKind kind = numbers.Other is Empty { IsSubArrow: true } ? DamageKind.Cluster : DamageKind.ArrowRegular;

    public override ArrowheadType Type => type;

    /// <summary>The last thing it has hit was a bird: the camera falls with that.</summary>
    public bool HasHitBird { get; private set; }

    public override float GetMaxDamage(float head) => (damage * head).Round();

    protected override float OnHit(HitInfo info, IDamageReceiver receiver)
    {
        HasHitBird = info.IsBird;
        ShowHit(info);
        return receiver.TakeHit(new Damage(damage), Push(info, kind), Arrow, null);
    }
}
