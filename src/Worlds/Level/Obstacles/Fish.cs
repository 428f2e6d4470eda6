using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>A fish that falls out of a pelican's beak and damages the archer it hits. The turn waits for the fish to land.</summary>
public sealed class Fish : PaperDrawable
{
    /// <summary>Half the length of the fish, in canvas units.</summary>
    private const float Size = 24;

    /// <summary>Radius of the collider, in world units.</summary>
    private const float Radius = 0.24f;

    /// <summary>Initial speed, in world units per second.</summary>
    private const float Speed = 11;

    /// <summary>Average launch angle above the horizontal, in degrees.</summary>
    private const float LaunchAngle = 45;

    /// <summary>Maximum deviation from <see cref="LaunchAngle"/>, in degrees.</summary>
    private const float AngleSpread = 35;

    /// <summary>Damage to an archer hit by the fish, as a fraction of the archer's maximum health.</summary>
    public const float DamageRate = 0.1f;

    /// <summary>Maximum flight time, in seconds. After that, the fish can no longer hit anything and soon disappears.</summary>
    private const float MaxFlightTime = 5;

    /// <summary>How long the next turn is delayed after the fish's flight has ended, in seconds.</summary>
    private const float TurnDelay = 1;

    private static readonly int targetLayers = new BitMask(GameLayers.HitBox, GameLayers.ExplHitBox, GameLayers.Shield);

    private Vector2 previousPosition;
    private float flightTime;
    private bool passesArchers;
    private bool isOver;

    /// <summary>Creates a fish and throws it. The camera follows it.</summary>
    /// <param name="position">Start position, in world units.</param>
    /// <param name="direction">Horizontal direction: 1 for right, -1 for left.</param>
    /// <param name="randomValue">Random number from 0 to 1 that determines the angle. Pass the same number on both clients.</param>
    /// <param name="passesArchers">Whether the fish flies through archers and shields without hitting them.</param>
    public static void Throw(Vector2 position, int direction, float randomValue, bool passesArchers)
    {
        var fishObject = new SceneObject(nameof(Fish), ObstaclesController.I.Transform) { Layer = GameLayers.Bones };
        fishObject.Transform.Position = position.To_XYz(0);
        fishObject.Add(new CircleCollider { Radius = Radius });
        var fish = fishObject.Add(new Fish { passesArchers = passesArchers, previousPosition = position });

        float angle = (LaunchAngle + AngleSpread * (2 * randomValue - 1)).ToRadians();
        var body = fishObject.Add(new Body());
        body.Velocity = new Vector2(direction * MathF.Cos(angle), MathF.Sin(angle)) * Speed;
        body.Spin = -direction * 6;

        ActorsCounter.I.Add(fish);
        RoundCamera.I.Behavior.FollowTarget(fishObject.Transform);
    }

    protected override void OnFixedStep()
    {
        if (isOver) return;
        flightTime += Time.FixedDelta;

        if (!passesArchers && Stage.Physics.OverlapCircle(Transform.Position.XY(), Radius, targetLayers) is [var other, ..])
        {
            Slap(other);
        }
        else if (flightTime > MaxFlightTime)
        {
            Finish();
        }
        previousPosition = Transform.Position.XY();
    }

    protected override void OnContact(Contact contact)
    {
        if (!isOver && contact.Other.Object.Layer == GameLayers.Geometry) Finish();
    }

    protected override void OnDestroyed() => ActorsCounter.RemoveIfPresent(this);

    protected override void Draw(Paper paper) => Birds.Fish(paper, default, Size, 0);

    private void Slap(Collider other)
    {
        if (ActorsCounter.MayDealDamage(this) && other.Object.Layer != GameLayers.Shield && GameUtils.GetDamageTarget(other) is { } target)
        {
            var movement = Transform.Position.XY() - previousPosition;
            var direction = movement == default ? default : Vector2.Normalize(movement);
            target.TakeHit(new(DamageRate), new(0, 0, direction.X, direction.Y, 1, DamageKind.Fish), null, null);
        }
        Finish();
    }

    private void Finish()
    {
        isOver = true;
        ActorsCounter.I.Remove(this, TurnDelay);
        Object.Destroy(2 * TurnDelay);
    }
}
