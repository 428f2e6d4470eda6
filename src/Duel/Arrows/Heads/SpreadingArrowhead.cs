using Kelthorn.App;
using Kelthorn.Battle;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>Leaves something on the archer that it hits; from the ground that walks both ways until it finds one.</summary>
/// <param name="arrow">Whose head it is.</param>
/// <param name="kind">What walks.</param>
/// <param name="steps">How far.</param>
/// <param name="effect">What the archer gets.</param>
public abstract class SpreadingArrowhead(ArrowController arrow, SpreadKind kind, int steps, PostEffect effect) : Arrowhead(arrow)
{
    private readonly DamageKind damageKind = kind == SpreadKind.Fire ? DamageKind.Fire : DamageKind.Ice;

    public sealed override PostEffect Effect => effect;

    /// <summary>Of the wound where it hits.</summary>
    protected virtual float Damage => 0;

    public override float GetMaxDamage(float head) => (Damage * head).Round();

    protected sealed override float OnHit(HitInfo info, IDamageReceiver receiver)
    {
        if (info.Type != HitSurfaceType.Resistant)
        {
            SoundManager.PlaySound("ArrowHit", info.Point);
            return receiver.TakeHit(default, default, Arrow, effect);
        }
        SoundManager.PlaySound(kind == SpreadKind.Fire ? "FireArrowHit" : "IceArrowHit", info.Point);
        if (info.IsLevel) SpreadController.Spawn(kind).Setup(info.Point, info.Normal, steps, effect, damageKind);
        return receiver.TakeHit(new Damage(Damage), Push(info, damageKind), Arrow, effect);
    }
}
