using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>Bursts where it hits, and hurts whoever stands near. Whom it hits himself feels it alone.</summary>
public sealed class BombArrowhead(ArrowController arrow, float bowDamage, ArrowheadParams numbers) : Arrowhead(arrow)
{
    private const float PushForce = 800;

    /// <summary>Degrees above the ground at which whoever is hit flies off.</summary>
    private const float MinLift = -20, MaxLift = 80;

    private readonly Bomb bomb = (Bomb)numbers.Other;
    private readonly float damage = BaseDamage(numbers, bowDamage);

    public override ArrowheadType Type => ArrowheadType.Bomb;

    public override bool LeavesSplinters => false;

    public override float GetMaxDamage(float head) => (damage * head).Round();

    protected override float OnHit(HitInfo info, IDamageReceiver receiver)
    {
        if (info.Type == HitSurfaceType.Soft) return receiver.TakeHit(default, default, Arrow, null);
        SoundManager.PlaySound("BombArrowHit", info.Point);
        bool hurts = info.Type == HitSurfaceType.Resistant && (info.IsHitBox || info.Layer == GameLayers.Shield);
        if (hurts) receiver.TakeHit(new Damage(damage), Blow(info), Arrow, null);
        if (hurts && info.IsHitBox) BombExplosion.Show(info.Point, bomb.Radius);
        else BombExplosion.Explode(info.IsHitBox ? damage : damage * bomb.DamageRate, bomb.Radius, info.Point);
        return 0;
    }

    private DamageData Blow(HitInfo info)
    {
        var way = Angles.Direction(float.Lerp(MinLift, MaxLift, Random.NextSingle()));
        return new(info.Point.X, info.Point.Y, way.X * MathF.Sign(info.Dir.X), way.Y, PushForce, DamageKind.Explosion);
    }
}
