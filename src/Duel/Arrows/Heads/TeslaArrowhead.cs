using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>
/// Behaviour of the tesla arrow: strikes a nearby archer with lightning and flies on. Shields stop the arrow, but not the lightning.
/// </summary>
public sealed class TeslaArrowhead : Arrowhead
{
    /// <summary>How long the lightning is disabled after the shot, in seconds. Otherwise, it would strike the shooter.</summary>
    private const float ArmingTime = 0.5f;

    /// <summary>Distance to the opponent below which a ring shows the range of the lightning, in world units.</summary>
    private const float RingDistance = 15;

    private readonly Collider[] foundBodies = new Collider[1];
    private readonly float hitDamage, lightningDamage, radius;
    private readonly ElectroPostEffect effect;
    private TeslaSphere? rangeRing;
    private float launchedAt;
    private bool isCharged;

    public TeslaArrowhead(ArrowController arrow, float bowDamage, ArrowheadParams parameters) : base(arrow)
    {
        var tesla = (Tesla)parameters.Other;
        hitDamage = MathF.Max(0, bowDamage);
        lightningDamage = MathF.Max(0, parameters.ArrowDamage);
        radius = tesla.Distance;
        effect = new(
            new(tesla.PostDur, KeepType.Givable, Single: false, EffectSourceType.Arrow_Tesla, Damage: 0), tesla.ShockInterval);
    }

    public override ArrowheadType Type => ArrowheadType.Tesla;

    public override PostEffect Effect => effect;

    private static float ShotTime => ShotTimerController.I.FixedElapsed;

    private bool IsArmed => isCharged && ShotTime - launchedAt >= ArmingTime;

    private Vector2 Tip => Arrow.Tip.Position.XY();

    public override bool IsFeltThroughShield(PostEffect? effect) => effect is not null;

    public override void OnLaunch()
    {
        launchedAt = ShotTime;
        isCharged = true;
    }

    public override void OnStep(float seconds)
    {
        if (!IsArmed) return;

        if (rangeRing is null && Vector2.Distance(Tip, RoundController.I.GetArcher(Arrow.Owner.OpponentSide, 0).Body.Position) < RingDistance)
        {
            rangeRing = PoolController.I.TeslaSpheres.Get();
            rangeRing.Attach(radius, Arrow.Tip);
        }

        if (FindBody() is { } body) Discharge(body);
    }

    public override void OnFinished() => HideRing();

    public override float GetMaxDamage(float headFactor) => hitDamage.Round() + (lightningDamage * headFactor).Round();

    protected override float OnHit(HitInfo info, IDamageReceiver receiver)
    {
        if (info.Type != HitSurfaceType.Resistant)
        {
            SoundManager.PlaySound("ArrowHit", info.Point);
            return receiver.TakeHit(default, default, Arrow, effect);
        }

        SoundManager.PlaySound("TeslaArrowHit", info.Point);
        if (IsArmed) Discharge(FindBody());
        return receiver.TakeHit(new Damage(hitDamage), CreateDamageData(info, DamageKind.Tesla), Arrow, info.IsBird ? effect : null);
    }

    /// <summary>Returns the hit box of an archer within the lightning's range, or null if there is none.</summary>
    private Collider? FindBody() => Stage.Current.Physics.OverlapCircle(Tip, radius, 1 << GameLayers.HitBox, foundBodies) > 0 ? foundBodies[0] : null;

    private void Discharge(Collider? body)
    {
        isCharged = false;
        HideRing();
        PoolController.I.TeslaDischarges.Get().Discharge(radius, Tip, body, Strike);
    }

    private void Strike(Collider body)
    {
        var at = body.Transform.Position;
        GameUtils.GetDamageTarget(body)?.TakeHit(new Damage(lightningDamage), new(at.X, at.Y, 0, 0, 0, DamageKind.TeslaSphere), null, effect);
    }

    private void HideRing()
    {
        if (rangeRing is { } visibleRing && visibleRing.IsAlive() && PoolController.Exists) visibleRing.Release();
        rangeRing = null;
    }
}
