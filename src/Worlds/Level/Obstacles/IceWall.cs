using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>
/// Rises out of the ground between the archers, so high that only steep shots get over it. After some turns it moves, and goes, and comes again. It is counted
/// in pairs of turns, so that both archers have the same before them. On the layout.
/// </summary>
public sealed class IceWall : BaseObstacle, IObstacleControllerPart, IObstacleTurnHandler, IMovableObstacle, IHideableObstacle
{
    private const float RiseTime = 0.5f, SinkTime = 0.35f;

    /// <summary>In canvas units; it is so much higher than this at its highest point.</summary>
    private const float Width = 190, Peak = 1.04f;

    /// <summary>Where it stands, and how high it ends.</summary>
    private const float MaxX = 3, Foot = 2, MinTop = 8.6f, MaxTop = 9.4f;

    private static readonly Pair<int, int> turnsToMove = new(1, 2), turnsToHide = new(2, 3), turnsToShow = new(1, 2);

    private Transform wall = null!;
    private PolygonCollider shape = null!;
    private int untilMove, untilHide, untilShow;
    private float up;
    private Place now, next;

    /// <summary>It comes, goes or moves. Whoever looks at his own side only doesn't see that.</summary>
    public static event Action? Changed;

    public override HitTargetType? TargetType => HitTargetType.IceWall;

    public override object? State => (IsShown, next.X, next.Height, untilMove, untilHide, untilShow);

    public IObstacleTurnHandler TurnHandler => this;

    public bool AllowsDirectShot => !IsShown;

    public bool BlocksDispersionReduction => IsShown;

    /// <summary>It stands or rises.</summary>
    private bool IsShown { get; set; }

    public void Activate()
    {
        ObstaclesController.I.AddMovable(this);
        ObstaclesController.I.AddHideable(this);
        (untilMove, untilHide, untilShow) = (PairTurns(turnsToMove), PairTurns(turnsToHide), PairTurns(turnsToShow));
        if (Random.Next(2) == 0) Show();
    }

    public void OnTurnPassed()
    {
        if (!IsShown)
        {
            if (--untilShow >= 0) return;
            (untilHide, untilMove) = (PairTurns(turnsToHide) - 1, PairTurns(turnsToMove) - 1);
            Show();
        }
        else if (--untilHide < 0)
        {
            untilShow = PairTurns(turnsToShow) - 1;
            IsShown = false;
        }
        else if (--untilMove < 0)
        {
            untilMove = PairTurns(turnsToMove) - 1;
            Show();
        }
        else return;
        Changed.Raise();
    }

    public override float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect) => damage.Base;

    public override void SetIgnoreRaycast(bool on) { }

    protected override SceneObject CreateHitBox()
    {
        var it = new SceneObject("Wall", Transform) { Layer = GameLayers.Obstacle };
        wall = it.Transform;
        it.Add<FixedStepInterpolation>();
        shape = it.Add(new PolygonCollider { Enabled = false });
        it.Add(new View { Wall = this });
        return it;
    }

    protected override void OnFixedStep()
    {
        // Where it stands it sinks first.
        bool rises = IsShown && now == next;
        if (up == (rises ? 1 : 0))
        {
            if (!rises && IsShown) Move();
            return;
        }
        up = (rises ? up + Time.FixedDelta / RiseTime : up - Time.FixedDelta / SinkTime).Saturate();
        Put();
    }

    private void Show()
    {
        IsShown = true;
        next = new(float.Lerp(-MaxX, MaxX, Random.NextSingle()), (float.Lerp(MinTop, MaxTop, Random.NextSingle()) - Foot) / Peak);
    }

    /// <summary>What has stuck in it is gone with it.</summary>
    private void Move()
    {
        now = next;
        foreach (var stuck in wall.Children.ToArray()) stuck.Object.Destroy();
        shape.Points = [.. Look.Obstacles.IceWallOutline.Select(point => new Vector2(point.X * Width / Style.Unit, point.Y * now.Height))];
        Put();
        SoundManager.PlaySound("IceBreak", wall.Position);
        VisualParticle.SpawnToward(PoolController.I.IceDestroy, new(now.X, Foot), Vector2.UnitY);
    }

    private void Put()
    {
        wall.LocalPosition = new(now.X, Foot - (1 - up) * now.Height, 0);
        shape.Enabled = up > 0;
    }

    private int PairTurns(Pair<int, int> range) => 2 * Random.Next(range.First, range.Second + 1);

    /// <param name="X">Of its middle.</param>
    /// <param name="Height">Above the ground, without its peak.</param>
    private readonly record struct Place(float X, float Height);

    private sealed class View : PaperDrawable
    {
        public required IceWall Wall { get; init; }

        protected override void Draw(Paper paper)
        {
            float height = Wall.now.Height * Style.Unit, up = 1 - (Foot - Transform.Position.Y) / Wall.now.Height;
            if (up > 0) Look.Obstacles.IceWall(paper, new(0, (up - 1) * height), Width, height, up);
        }
    }
}
