using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>A needle from a shard arrow. Flies in a straight line, bounces off shields and breaks at the end of its flight.</summary>
public sealed class CactusShard : ShardPoint
{
    /// <summary>Launch speed, in world units per second.</summary>
    private const float Speed = 9;

    /// <summary>Fraction of its launch speed that a needle loses by the end of its flight.</summary>
    private const float Braking = 0.67f;

    private Vector2 position, direction;
    private float lifetime;

    /// <summary>Creates a needle and launches it.</summary>
    /// <param name="from">Start position.</param>
    /// <param name="damage">Damage to the object that the needle hits.</param>
    /// <param name="launchDirection">Flight direction, as a unit vector.</param>
    /// <param name="seconds">Maximum flight time, in seconds.</param>
    public static void Throw(Vector2 from, float damage, Vector2 launchDirection, float seconds)
    {
        var needle = new SceneObject(nameof(CactusShard));
        needle.Transform.Position = from.To_XYz(0);
        needle.Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(launchDirection.Y, launchDirection.X));
        needle.Add<FixedStepInterpolation>();

        var shard = needle.Add(new CactusShard { position = from, direction = launchDirection, lifetime = seconds });
        shard.Launch(damage, DamageKind.ArrowShard);
    }

    protected override Vector2 GetNextPosition()
    {
        float progress = (Elapsed / lifetime).Saturate();
        return position += direction * (Speed * (1 - Braking * progress * progress) * Time.FixedDelta);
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
