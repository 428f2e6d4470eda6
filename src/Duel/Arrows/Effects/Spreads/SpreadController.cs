using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;
using Morvek.Common.Pool;

namespace Kelthorn.Arrows;

/// <summary>
/// Fire or ice that walks along the ground, both ways from where an arrow has landed, up and down with it and no further than it goes. The first archer whose feet
/// it reaches gets what the arrow brings.
/// </summary>
public sealed class SpreadController : Script, IPoolable
{
    /// <summary>Seconds and units of a step to each side.</summary>
    private const float StepTime = 0.05f, StepLength = 0.1f;

    /// <summary>From a little above the ground it feels for where that goes on, down and outwards.</summary>
    private const float FeelerHeight = 0.1f, FeelerLength = 0.3f;

    private const float GroundNear = 0.05f, FeetWidth = 0.01f, FeetHeight = 0.5f;

    private readonly List<SpreadPoint> points = [];
    private readonly Collider[] feet = new Collider[2];
    private SpreadPoint? rightEnd, leftEnd;
    private PostEffect effect = null!;
    private DamageKind damageKind;
    private float startedAt;
    private int steps, stepsLeft;
    private bool isGrowing, hasReachedArcher;

    public required SpreadKind Kind { get; init; }

    /// <summary>From the middle outwards.</summary>
    public IReadOnlyList<SpreadPoint> Points => points;

    /// <summary>When it began to go out; not while it stays.</summary>
    public float? EndsSince { get; private set; }

    private static Physics Physics => Stage.Current.Physics;

    private static float ShotTime => ShotTimerController.I.FixedElapsed;

    public static SpreadController Create(SpreadKind kind, Transform parent)
    {
        var spread = new SceneObject($"Spread{kind}", parent);
        spread.Add<SpreadView>();
        return spread.Add(new SpreadController { Kind = kind });
    }

    /// <summary>One that is ready for <see cref="Setup"/>.</summary>
    public static SpreadController Spawn(SpreadKind kind) => PoolOf(kind).Get();

    /// <summary>Starts to walk.</summary>
    /// <param name="point">Where the arrow has landed.</param>
    /// <param name="normal">Of the ground there.</param>
    /// <param name="count">Steps to each side.</param>
    /// <param name="effect">For the archer that it reaches.</param>
    /// <param name="damageKind">What that archer feels.</param>
    public void Setup(Vector2 point, Vector2 normal, int count, PostEffect effect, DamageKind damageKind)
    {
        (this.effect, this.damageKind, hasReachedArcher) = (effect, damageKind, false);
        (steps, stepsLeft, startedAt) = (0, count, ShotTime);
        if (count <= 0 || Physics.OverlapCircle(point, GroundNear, 1 << GameLayers.Geometry) is not [var ground, ..])
        {
            Release();
            return;
        }
        VisualParticle.SpawnToward(Kind == SpreadKind.Fire ? PoolController.I.FireSparks : PoolController.I.IceDestroy, point, normal);
        rightEnd = leftEnd = Place(ground.Transform, point, normal);
        isGrowing = true;
        ActorsCounter.I.Add(this);
    }

    public void Reinit() => Object.SetActive(true);

    public void CleanUp() => Object.SetActive(false);

    public bool IsExist() => this.IsAlive();

    protected override void OnFixedStep()
    {
        while (isGrowing && ShotTime - startedAt > (steps + 0.99f) * StepTime) Step();
    }

    protected override void OnDisabled()
    {
        StopGrowing();
        points.Clear();
        EndsSince = null;
    }

    private void Step()
    {
        steps++;
        stepsLeft--;
        bool grows = Grow(ref rightEnd, 1) | Grow(ref leftEnd, -1);
        if (grows && stepsLeft > 0) return;
        StopGrowing();
        RunDelayed(SpreadView.StayTime, () =>
        {
            EndsSince = Time.Now;
            RunDelayed(SpreadView.EndTime, Release);
        });
    }

    /// <summary>The last step only looks for feet.</summary>
    /// <returns>Whether there is ground to go on.</returns>
    private bool Grow(ref SpreadPoint? end, int side)
    {
        if (end is not { IsThere: true }) return false;
        Vector2 at = end.Position, up = end.Up;
        var way = Vector2.TransformNormal(-up, Matrix3x2.CreateRotation(side * MathF.PI / 4));
        var from = at + up * FeelerHeight;
        if (!Physics.LineCast(from, from + way * FeelerLength, 1 << GameLayers.Geometry, out var ground)) return false;
        var next = at + Vector2.Normalize(ground.Point - at) * StepLength;
        if (stepsLeft > 0) end = Place(ground.Collider!.Transform, next, ground.Normal);
        if (!hasReachedArcher) LookForFeet(next);
        return true;
    }

    private void LookForFeet(Vector2 at)
    {
        hasReachedArcher = Physics.OverlapCapsule(at, at + new Vector2(0, FeetHeight), FeetWidth, GameLayers.BottomHitBoxMask, feet) == 1;
        if (!hasReachedArcher) return;
        if (feet[0].Get<BodyDamageReceiver>() is { } reached) RoundCamera.I.Behavior.FocusArcher(reached.Archer.Body);
        if (ActorsCounter.Counts(this)) GameUtils.GetDamageTarget(feet[0])?.TakeHit(default, new() { Source = damageKind }, null, effect);
    }

    private SpreadPoint Place(Transform ground, Vector2 at, Vector2 up)
    {
        var point = new SpreadPoint(ground, at, up, stepsLeft - 1);
        points.Add(point);
        return point;
    }

    private void StopGrowing()
    {
        isGrowing = false;
        ActorsCounter.Leave(this);
    }

    private static ObjectPool<SpreadController> PoolOf(SpreadKind kind) => kind switch
    {
        SpreadKind.Fire => PoolController.I.FireSpreads,
        SpreadKind.Ice => PoolController.I.IceSpreads,
        _ => throw new UnsupportedValueException(kind),
    };

    private void Release()
    {
        if (PoolController.Exists) PoolOf(Kind).Release(this);
    }
}
