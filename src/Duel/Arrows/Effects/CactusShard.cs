using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>A needle of a shard arrow. It flies straight, springs off shields, and breaks when its way is over.</summary>
public sealed class CactusShard : ShardPoint
{
    /// <summary>Units a second at first; the last of its way it flies at a third of that.</summary>
    private const float Speed = 9, Braking = 0.67f;

    private Vector2 place, direction;
    private float lifetime;

    /// <param name="from">Where it begins.</param>
    /// <param name="damage">To whom it hits.</param>
    /// <param name="way">Of length 1.</param>
    /// <param name="seconds">How long it flies.</param>
    public static void Throw(Vector2 from, float damage, Vector2 way, float seconds)
    {
        var needle = new SceneObject(nameof(CactusShard));
        needle.Transform.Position = from.To_XYz(0);
        needle.Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(way.Y, way.X));
        needle.Add<FixedStepInterpolation>();
        var shard = needle.Add(new CactusShard { place = from, direction = way, lifetime = seconds });
        shard.Launch(damage, DamageKind.ArrowShard);
    }

    protected override Vector2 GetPlace()
    {
        float part = (Elapsed / lifetime).Saturate();
        return place += direction * (Speed * (1 - Braking * part * part) * Time.FixedDelta);
    }

    protected override bool IsOver() => Elapsed > lifetime;

    protected override void Bounce(Vector2 normal) => direction = Vector2.Reflect(direction, normal);

    protected override void Finish()
    {
        SoundManager.PlaySound("CactusShardHit", Transform.Position);
        VisualParticle.SpawnRotated(PoolController.I.NeedleBits, Transform.Position, Transform.Rotation);
    }

    protected override void Draw(Paper paper) => Impact.Needle(paper, default, 0, 30 * (1 + Elapsed / lifetime));
}
