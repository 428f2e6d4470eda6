using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Flies out of a pelican's beak and slaps whom it hits. The turn waits for it.</summary>
public sealed class Fish : PaperDrawable
{
    private const float Size = 24, Radius = 0.24f, Speed = 11;

    /// <summary>Degrees: how steeply it is thrown, and how far that can be off.</summary>
    private const float Steepness = 45, Spread = 35;

    /// <summary>Of its target's full health.</summary>
    public const float DamageRate = 0.1f;

    private const float LongestFlight = 5, LiesFor = 1;

    private static readonly int targets = new BitMask(GameLayers.HitBox, GameLayers.ExplHitBox, GameLayers.Shield);

    private Vector2 before;
    private float flightTime;
    private bool passesArchers, isOver;

    /// <param name="from">Where it was.</param>
    /// <param name="way">1 to the right, -1 to the left.</param>
    /// <param name="chance">0 to 1, drawn alike in both players' games.</param>
    /// <param name="passesArchers">It hurts nobody.</param>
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
        if (!passesArchers && Stage.Physics.OverlapCircle(Transform.Position.XY(), Radius, targets) is [var met, ..]) Slap(met);
        else if (flightTime > LongestFlight) Finish();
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
