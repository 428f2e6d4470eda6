using Kelthorn.Arrows;

namespace Kelthorn.Battle;

/// <summary>A hit box of a jointed doll. Hits push the physics body that it belongs to.</summary>
public sealed class DollDamageReceiver : DamageReceiver
{
    protected override float ApplyHit(Damage amount, DamageData data, ArrowController? arrow, PostEffect? effect)
    {
        Object.GetInParents<Engine.Body>()?.AddImpulse(data.ForceVector);
        return amount.Base;
    }
}
