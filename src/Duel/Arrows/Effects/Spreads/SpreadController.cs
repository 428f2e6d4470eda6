using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;
using Morvek.Common.Pool;

namespace Kelthorn.Arrows;

/// <summary>
/// Spreads fire or ice along the ground, to both sides of an arrow's impact point. The fire or ice follows slopes and stops at ledges. The
/// first archer it reaches receives the arrow's status effect.
/// </summary>
public sealed class SpreadController : Script, IPoolable
{
    /// <summary>Time between two steps of the spreading fire or ice, in seconds.</summary>
    private const float StepTime = 0.05f;

    /// <summary>Distance that the fire or ice covers on each side per step, in world units.</summary>
    private const float StepLength = 0.1f;

    /// <summary>Height above the current ground point at which the line cast for the next one starts, in world units.</summary>
    private const float ProbeHeight = 0.1f;

    /// <summary>Length of the line cast that finds the next ground point, in world units.</summary>
    private const float ProbeLength = 0.3f;

    /// <summary>Fire or ice only spreads if there is ground within this distance of the impact point, in world units.</summary>
    private const float MaxGroundDistance = 0.05f;

    /// <summary>Radius and height of the capsule that detects an archer's feet, in world units.</summary>
    private const float FeetRadius = 0.01f, FeetHeight = 0.5f;

    private readonly List<SpreadPoint> points = [];
    private readonly Collider[] foundFeet = new Collider[2];
    private SpreadPoint? rightEnd, leftEnd;
    private PostEffect effect = null!;
    private DamageKind damageKind;

    /// <summary>How long the fire or ice has been spreading, in seconds. Advances every fixed step.</summary>
    private float elapsed;
    private int stepsDone, stepsLeft;
    private bool isGrowing, hasReachedArcher;

    public required SpreadKind Kind { get; init; }

    /// <summary>Points on the ground that the fire or ice has reached so far, from the centre outwards.</summary>
    public IReadOnlyList<SpreadPoint> Points => points;

    /// <summary>Game time at which the fire or ice started to disappear, in seconds, or null if it hasn't yet.</summary>
    public float? FadeStartTime { get; private set; }

    private static Physics Physics => Stage.Current.Physics;

    public static SpreadController Create(SpreadKind kind, Transform parent)
    {
        var spread = new SceneObject($"Spread{kind}", parent);
        spread.Add<SpreadView>();
        return spread.Add(new SpreadController { Kind = kind });
    }

    /// <summary>Takes a controller from the pool. Call <see cref="Setup"/> to start spreading fire or ice.</summary>
    public static SpreadController Spawn(SpreadKind kind) => PoolOf(kind).Get();

    /// <summary>Starts spreading fire or ice from an arrow's impact point.</summary>
    /// <param name="point">The impact point.</param>
    /// <param name="normal">Surface normal of the ground at the impact point.</param>
    /// <param name="count">Number of steps on each side.</param>
    /// <param name="effect">Status effect for the first archer that the fire or ice reaches.</param>
    /// <param name="damageKind">Kind of damage reported for the hit on that archer. The hit itself does no damage.</param>
    public void Setup(Vector2 point, Vector2 normal, int count, PostEffect effect, DamageKind damageKind)
    {
        this.effect = effect;
        this.damageKind = damageKind;
        hasReachedArcher = false;
        stepsDone = 0;
        stepsLeft = count;
        elapsed = 0;

        if (count <= 0 || Physics.OverlapCircle(point, MaxGroundDistance, 1 << GameLayers.Geometry) is not [var ground, ..])
        {
            Release();
            return;
        }

        VisualParticle.SpawnToward(Kind == SpreadKind.Fire ? PoolController.I.FireSparks : PoolController.I.IceDestroy, point, normal);
        rightEnd = leftEnd = AddPoint(ground.Transform, point, normal);
        isGrowing = true;
        ActorsCounter.I.Add(this);
    }

    public void Reinit() => Object.SetActive(true);

    public void CleanUp() => Object.SetActive(false);

    public bool IsExist() => this.IsAlive();

    protected override void OnFixedStep()
    {
        if (isGrowing) elapsed += Time.FixedDelta;
        while (isGrowing && elapsed > (stepsDone + 0.99f) * StepTime) Step();
    }

    protected override void OnDisabled()
    {
        StopGrowing();
        points.Clear();
        FadeStartTime = null;
    }

    private void Step()
    {
        stepsDone++;
        stepsLeft--;
        bool grows = Grow(ref rightEnd, 1) | Grow(ref leftEnd, -1); // no short circuit, because both sides must grow
        if (grows && stepsLeft > 0) return;

        StopGrowing();
        RunDelayed(SpreadView.StayTime, () =>
        {
            FadeStartTime = Time.Now;
            RunDelayed(SpreadView.FadeTime, Release);
        });
    }

    /// <summary>
    /// Extends the fire or ice by one step on one side and checks whether it reaches an archer. The last step only does the check.
    /// </summary>
    /// <param name="end">Outermost point on this side. Replaced with the new point.</param>
    /// <param name="side">1 for the right side, -1 for the left side.</param>
    /// <returns>Whether the ground continues on this side.</returns>
    private bool Grow(ref SpreadPoint? end, int side)
    {
        if (end is not { HasGround: true }) return false;

        Vector2 position = end.Position, up = end.Up;
        var direction = Vector2.TransformNormal(-up, Matrix3x2.CreateRotation(side * MathF.PI / 4)); // diagonally down and outwards
        var from = position + up * ProbeHeight;
        if (!Physics.LineCast(from, from + direction * ProbeLength, 1 << GameLayers.Geometry, out var ground))
            return false;

        var next = position + Vector2.Normalize(ground.Point - position) * StepLength;
        if (stepsLeft > 0) end = AddPoint(ground.Collider!.Transform, next, ground.Normal);
        if (!hasReachedArcher) LookForFeet(next);
        return true;
    }

    private void LookForFeet(Vector2 position)
    {
        hasReachedArcher = Physics.OverlapCapsule(position, position + new Vector2(0, FeetHeight), FeetRadius, GameLayers.BottomHitBoxMask, foundFeet) == 1;
        if (!hasReachedArcher) return;

        if (foundFeet[0].Get<BodyDamageReceiver>() is { } reached)
            RoundCamera.I.Behavior.FocusArcher(reached.Archer.Body);
        if (ActorsCounter.MayDealDamage(this))
            GameUtils.GetDamageTarget(foundFeet[0])?.TakeHit(default, new() { Source = damageKind }, null, effect);
    }

    private SpreadPoint AddPoint(Transform ground, Vector2 position, Vector2 up)
    {
        var point = new SpreadPoint(ground, position, up, stepsLeft - 1);
        points.Add(point);
        return point;
    }

    private void StopGrowing()
    {
        isGrowing = false;
        ActorsCounter.RemoveIfPresent(this);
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
