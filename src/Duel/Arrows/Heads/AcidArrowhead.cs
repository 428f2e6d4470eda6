using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>Behaviour of the acid arrow: damages its target and splashes acid, which corrodes the first shield it touches.</summary>
public sealed class AcidArrowhead : Arrowhead
{
    /// <summary>How long acid is shown running down an archer after a direct hit, in seconds.</summary>
    private const float AcidShownTime = 2;

    private readonly Acid acid;
    private readonly float damage;
    private readonly AcidPostEffect effect;

    public AcidArrowhead(ArrowController arrow, float bowDamage, ArrowheadParams parameters) : base(arrow)
    {
        acid = (Acid)parameters.Other;
        damage = BaseDamage(parameters, bowDamage);
        effect = new(new(acid.PostEffectDuration, KeepType.Givable, Single: false, EffectSourceType.Arrow_Acid, acid.PostEffectDamage), acid.PostEffectDamage);
    }

    public override ArrowheadType Type => ArrowheadType.Acid;

    public override PostEffect Effect => effect;

    public override float GetMaxDamage(float headFactor) => (damage * headFactor).Round();

    protected override float OnHit(HitInfo info, IDamageReceiver receiver)
    {
        if (info.Type != HitSurfaceType.Resistant) return receiver.TakeHit(default, default, Arrow, effect);

        SoundManager.PlaySound("acid_arrow_hit", info.Point);
        bool isOnTop = info.Normal.Y > 0.5f;                // no puddle on the side of a platform
        AcidExplosion.Create(info.Point, onGround: info.IsLevel && isOnTop).Explode(
            acid.AcidClotsCount, acid.AcidClotFlightDuration, acid.AcidClotArcherDamage, acid.ForceFactor * info.Speed, info.Dir, info.Normal, effect);

        var data = CreateDamageData(info, DamageKind.ArrowRegular) with { ForceScalar = 0 };
        if (info.Layer == GameLayers.Shield) return receiver.TakeHit(default, data, Arrow, effect);
        if (!info.IsHitBox) return receiver.TakeHit(new Damage(damage), data, Arrow, effect);
        FindArcher(info).Body.Stuff.ShowAilment(Ailment.Acid, AcidShownTime);
        return receiver.TakeHit(new Damage(damage), data, Arrow, null);
    }
}
