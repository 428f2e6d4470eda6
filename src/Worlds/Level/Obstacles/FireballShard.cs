using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>A glowing piece of a burst fireball. It flies in an arc.</summary>
public sealed class FireballShard : ShardPoint
{
    private const float Radius = 15, WindPart = 0.25f;

    private Burst burst = null!;
    private Vector2 start;
    private float angle, speed;

    /// <param name="position">Of the fireball.</param>
    /// <param name="burst">That it comes from.</param>
    /// <param name="damage">Share of the target's full health.</param>
    /// <param name="angle">Radians.</param>
    /// <param name="force">How fast it flies off.</param>
    public static void Throw(Vector2 position, Burst burst, float damage, float angle, float force)
    {
        var piece = new SceneObject(nameof(FireballShard), ObstaclesController.I.Transform);
        piece.Transform.Position = position.To_XYz(0);
        piece.Add<FixedStepInterpolation>();
        var shard = piece.Add(new FireballShard { burst = burst, start = position, angle = angle, speed = force });
        shard.Launch(damage, DamageKind.FireballShard);
    }

    protected override Vector2 GetPlace() =>
        start + MathUtils.GetTrajectoryOffset(speed, Elapsed, angle, PlayTerms.I.GetGravity(), PlayTerms.I.GetWind() * WindPart);

    protected override void OnHit(IDamageReceiver target, Vector2 direction, bool isHitBox)
    {
        if (isHitBox && burst.HasHitArcher) return;
        burst.HasHitArcher |= isHitBox;
        base.OnHit(target, direction, isHitBox);
    }

    protected override void Draw(Paper paper) => Obstacles.Ember(paper, default, Radius, Elapsed);

    /// <summary>What the pieces of one fireball have in common.</summary>
    public sealed class Burst
    {
        /// <summary>Only the first piece that reaches an archer hurts him.</summary>
        public bool HasHitArcher { get; set; }
    }
}
