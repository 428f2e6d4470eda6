using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>A glowing shard from a burst fireball. It flies in an arc and damages what it hits.</summary>
public sealed class FireballShard : ShardPoint
{
    /// <summary>Radius of the shard, in canvas units.</summary>
    private const float Radius = 15;

    /// <summary>Fraction of the wind strength that acts on a shard.</summary>
    private const float WindFactor = 0.25f;

    private Burst burst = null!;
    private Vector2 startPosition;
    private float angle;
    private float speed;

    /// <summary>Creates a shard and launches it.</summary>
    /// <param name="position">Position of the fireball, in world units.</param>
    /// <param name="burst">State shared by the shards. Pass the same object for all shards of a fireball.</param>
    /// <param name="damage">Damage if the shard hits an archer, as a fraction of the archer's maximum health.</param>
    /// <param name="angle">Launch angle in radians, anticlockwise from the x axis.</param>
    /// <param name="launchSpeed">Launch speed, in the same unit as <see cref="ArrowController.GetSpeed"/>.</param>
    public static void Throw(Vector2 position, Burst burst, float damage, float angle, float launchSpeed)
    {
        var shardObject = new SceneObject(nameof(FireballShard), ObstaclesController.I.Transform);
        shardObject.Transform.Position = position.To_XYz(0);
        shardObject.Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, angle);
        shardObject.Add<FixedStepInterpolation>();
        var shard = shardObject.Add(new FireballShard { burst = burst, startPosition = position, angle = angle, speed = launchSpeed });
        shard.Launch(damage, DamageKind.FireballShard);
    }

    protected override Vector2 GetNextPosition() =>
        startPosition + MathUtils.GetTrajectoryOffset(speed, Elapsed, angle, PlayTerms.I.GetGravity(), PlayTerms.I.GetWind() * WindFactor);

    protected override void OnHit(IDamageReceiver target, Vector2 direction, bool isHitBox)
    {
        if (isHitBox && burst.HasHitArcher) return;
        burst.HasHitArcher |= isHitBox;
        base.OnHit(target, direction, isHitBox);
    }

    protected override void Draw(Paper paper) => Obstacles.Ember(paper, default, Radius, Elapsed);

    /// <summary>State shared by all shards of the same fireball.</summary>
    public sealed class Burst
    {
        /// <summary>Whether one of the shards has already hit an archer. Further hits on archers do no damage.</summary>
        public bool HasHitArcher { get; set; }
    }
}
