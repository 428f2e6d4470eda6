using Kelthorn.App;
using Kelthorn.Battle;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>
/// Base class for fire and ice arrows, which give archers a status effect. If the arrow hits the ground, fire or ice spreads to both sides
/// and affects the first archer it reaches.
/// </summary>
/// <param name="arrow">The arrow that the arrowhead belongs to.</param>
/// <param name="kind">Whether fire or ice spreads along the ground.</param>
/// <param name="steps">How far the fire or ice spreads to each side, in steps of the <see cref="SpreadController"/>.</param>
/// <param name="effect">Status effect for archers who are hit or reached by the fire or ice.</param>
public abstract class SpreadingArrowhead(ArrowController arrow, SpreadKind kind, int steps, PostEffect effect) : Arrowhead(arrow)
{
    private readonly DamageKind damageKind = kind == SpreadKind.Fire ? DamageKind.Fire : DamageKind.Ice;

    public sealed override PostEffect Effect => effect;

    /// <summary>Damage of a direct hit.</summary>
    protected virtual float Damage => 0;

    public override float GetMaxDamage(float headFactor) => (Damage * headFactor).Round();

    protected sealed override float OnHit(HitInfo info, IDamageReceiver receiver)
    {
        if (info.Type != HitSurfaceType.Resistant)
        {
            SoundManager.PlaySound("ArrowHit", info.Point);
            return receiver.TakeHit(default, default, Arrow, effect);
        }

        SoundManager.PlaySound(kind == SpreadKind.Fire ? "FireArrowHit" : "IceArrowHit", info.Point);
        if (info.IsLevel) SpreadController.Spawn(kind).Setup(info.Point, info.Normal, steps, effect, damageKind);
        return receiver.TakeHit(new Damage(Damage), CreateDamageData(info, damageKind), Arrow, effect);
    }
}
