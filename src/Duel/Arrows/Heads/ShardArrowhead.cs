using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>
/// Behaviour of the shard arrow: damages archers. On most other targets, it bursts into needles that fly in all directions.
/// </summary>
public sealed class ShardArrowhead : Arrowhead
{
    /// <summary>Distance from the surface that was hit to the point where the needles start, in world units.</summary>
    private const float SurfaceOffset = 0.05f;

    private readonly Shard shard;
    private readonly float damage, needleDamage;

    public ShardArrowhead(ArrowController arrow, float bowDamage, ArrowheadParams parameters) : base(arrow)
    {
        shard = (Shard)parameters.Other;
        damage = BaseDamage(parameters, bowDamage);
        needleDamage = MathF.Round(damage * shard.DmgMultiply / shard.Shards);
    }

    public override ArrowheadType Type => ArrowheadType.Shard;

    // The arrow can burst on a fly before it hits the archer.
    public override float GetMaxDamage(float headFactor) => (damage * headFactor).Round() + shard.Shards * needleDamage;

    protected override float OnHit(HitInfo info, IDamageReceiver receiver)
    {
        SoundManager.PlaySound("CactusArrowHit", info.Point);
        if (info.Type == HitSurfaceType.Soft) return receiver.TakeHit(default, default, Arrow, null);

        bool isBody = info.Type == HitSurfaceType.Resistant && info.IsHitBox;
        if (isBody) VisualParticle.SpawnToward(PoolController.I.Needles, info.Point, info.Normal);
        else Burst(info);

        bool hurts = isBody || info.Type == HitSurfaceType.Weak || info.Layer == GameLayers.Shield;
        return hurts ? receiver.TakeHit(new Damage(damage), CreateDamageData(info, DamageKind.Shard), Arrow, null) : 0;
    }

    /// <summary>
    /// Launches needles in all directions. The directions are mirrored for shots to the left, so that neither player has an advantage.
    /// </summary>
    private void Burst(HitInfo info)
    {
        var origin = (Vector2)info.Point + (Vector2)info.Normal * SurfaceOffset;
        var mirroring = new Vector2(Arrow.IsTowardRight ? 1 : -1, 1);
        for (int i = 0; i < shard.Shards; i++)
            CactusShard.Throw(origin, needleDamage, Angles.Direction(360f * i / shard.Shards + 180 * shard.Angle) * mirroring, shard.ShardPath);
        VisualParticle.SpawnToward(PoolController.I.Needles, origin, info.Normal);
    }
}
