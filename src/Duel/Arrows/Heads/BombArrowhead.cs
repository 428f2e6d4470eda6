using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>
/// Behaviour of the bomb arrow: explodes and damages everything nearby. A direct hit on an archer damages only that archer.
/// </summary>
public sealed class BombArrowhead(ArrowController arrow, float bowDamage, ArrowheadParams parameters) : Arrowhead(arrow)
{
    private const float PushForce = 800;

    /// <summary>Range of angles at which a direct hit throws an archer back, in degrees above the horizontal.</summary>
    private const float MinLift = -20, MaxLift = 80;

    private readonly Bomb bomb = (Bomb)parameters.Other;
    private readonly float damage = BaseDamage(parameters, bowDamage);

    public override ArrowheadType Type => ArrowheadType.Bomb;

    public override bool LeavesSplinters => false;

    public override float GetMaxDamage(float headFactor) => (damage * headFactor).Round();

    protected override float OnHit(HitInfo info, IDamageReceiver receiver)
    {
        if (info.Type == HitSurfaceType.Soft) return receiver.TakeHit(default, default, Arrow, null);
        SoundManager.PlaySound("BombArrowHit", info.Point);

        bool isDirectHit = info.Type == HitSurfaceType.Resistant && (info.IsHitBox || info.Layer == GameLayers.Shield);
        if (isDirectHit) receiver.TakeHit(new Damage(damage), CreateBlastData(info), Arrow, null);
        if (isDirectHit && info.IsHitBox) BombExplosion.Show(info.Point, bomb.Radius);
        else BombExplosion.Explode(info.IsHitBox ? damage : damage * bomb.DamageRate, bomb.Radius, info.Point);
        return 0;
    }

    /// <summary>Creates the damage data for a direct hit, which throws its target back at a random angle.</summary>
    private DamageData CreateBlastData(HitInfo info)
    {
        var direction = Angles.Direction(float.Lerp(MinLift, MaxLift, Random.NextSingle()));
        return new(info.Point.X, info.Point.Y, direction.X * MathF.Sign(info.Dir.X), direction.Y, PushForce, DamageKind.Explosion);
    }
}
