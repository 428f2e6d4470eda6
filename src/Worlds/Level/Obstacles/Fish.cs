using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>A fish that falls out of a pelican's beak and hurts the archer it hits. The turn waits for the fish to land.</summary>
public sealed class Fish : PaperDrawable
{
    /// <summary>Half the length of the fish, in canvas units.</summary>
    private const float Size = 24;

    /// <summary>Radius of the collider, in world units.</summary>
    private const float Radius = 0.24f;

    /// <summary>Initial speed, in world units per second.</summary>
    private const float Speed = 11;

    /// <summary>Average launch angle above the horizontal, in degrees.</summary>
    private const float Steepness = 45;

    /// <summary>Maximum deviation from <see cref="Steepness"/>, in degrees.</summary>
    private const float Spread = 35;

    /// <summary>Damage as a fraction of the target's full health.</summary>
    public const float DamageRate = 0.1f;

    /// <summary>Maximum flight time, in seconds. After that, the fish disappears.</summary>
    private const float LongestFlight = 5;

    /// <summary>How long the turn keeps waiting after the fish has hit something, in seconds.</summary>
    private const float LiesFor = 1;

    private static readonly int targets = new BitMask(GameLayers.HitBox, GameLayers.ExplHitBox, GameLayers.Shield);

    private Vector2 before;
    private float flightTime;
    private bool passesArchers;
    private bool isOver;

    /// <summary>Creates a fish and throws it. The camera follows it.</summary>
    /// <param name="from">Start position, in world units.</param>
    /// <param name="way">Horizontal direction: 1 for right, -1 for left.</param>
    /// <param name="chance">Random number from 0 to 1 that determines the angle. Pass the same number in both players' games.</param>
    /// <param name="passesArchers">Whether the fish flies through archers and shields without hitting them.</param>
    public static void Throw(Vector2 from, int way, float chance, bool passesArchers)
    {
        var it = new SceneObject(nameof(Fish), ObstaclesController.I.Transform) { Layer = GameLayers.Bones };
        it.Transform.Position = from.To_XYz(0);
        it.Add(new CircleCollider { Radius = Radius });
        var fish = it.Add(new Fish { passesArchers = passesArchers, before = from });

        float angle = (Steepness + Spread * (2 * chance - 1)).ToRadians();
        var body = it.Add(new Body());
        body.Velocity = new Vector2(way * MathF.Cos(angle), MathF.Sin(angle)) * Speed;
        body.Spin = -way * 6;

        ActorsCounter.I.Add(fish);
        RoundCamera.I.Behavior.FollowTarget(it.Transform);
    }

    protected override void OnFixedStep()
    {
        if (isOver) return;
        flightTime += Time.FixedDelta;

        if (!passesArchers && Stage.Physics.OverlapCircle(Transform.Position.XY(), Radius, targets) is [var met, ..])
        {
            Slap(met);
        }
        else if (flightTime > LongestFlight)
        {
            Finish();
        }
        before = Transform.Position.XY();
    }

    protected override void OnContact(Contact contact)
    {
        if (!isOver && contact.Other.Object.Layer == GameLayers.Geometry) Finish();
    }

    protected override void OnDestroyed() => ActorsCounter.Leave(this);

    protected override void Draw(Paper paper) => Birds.Fish(paper, default, Size, 0);

    private void Slap(Collider met)
    {
        if (ActorsCounter.Counts(this) && met.Object.Layer != GameLayers.Shield && GameUtils.GetDamageTarget(met) is { } target)
        {
            var way = Transform.Position.XY() - before;
            var direction = way == default ? default : Vector2.Normalize(way);
            target.TakeHit(new(DamageRate), new(0, 0, direction.X, direction.Y, 1, DamageKind.Fish), null, null);
        }
        Finish();
    }

    private void Finish()
    {
        isOver = true;
        ActorsCounter.I.Remove(this, LiesFor);
        Object.Destroy(2 * LiesFor);
    }
}
