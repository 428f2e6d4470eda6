using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>
/// A wall of ice that rises out of the ground between the archers. Only steep shots clear it. From time to time, it moves or disappears for
/// a while. Each of these phases lasts an even number of turns, so that both archers face the same situation. Add this component to the
/// layout object, not to a spot.
/// </summary>
public sealed class IceWall : BaseObstacle, IObstacleControllerPart, IObstacleTurnHandler, IMovableObstacle, IHideableObstacle
{
    private const float RiseTime = 0.5f;
    private const float SinkTime = 0.35f;

    /// <summary>Width in canvas units.</summary>
    private const float Width = 190;

    /// <summary>Height of the highest peak, as a multiple of <see cref="Place.Height"/>.</summary>
    private const float Peak = 1.04f;

    /// <summary>Maximum distance from the centre of the arena, in world units.</summary>
    private const float MaxX = 3;

    /// <summary>y coordinate of the bottom of the wall, in world units.</summary>
    private const float Foot = 2;

    /// <summary>Minimum y coordinate of the highest peak, in world units.</summary>
    private const float MinTop = 8.6f;

    /// <summary>Maximum y coordinate of the highest peak, in world units.</summary>
    private const float MaxTop = 9.4f;

    /// <summary>Minimum and maximum time until the wall moves, in pairs of turns.</summary>
    private static readonly Pair<int, int> turnsToMove = new(1, 2);

    /// <summary>Minimum and maximum time until the wall disappears, in pairs of turns.</summary>
    private static readonly Pair<int, int> turnsToHide = new(2, 3);

    /// <summary>Minimum and maximum time until the wall reappears, in pairs of turns.</summary>
    private static readonly Pair<int, int> turnsToShow = new(1, 2);

    private Transform wall = null!;
    private PolygonCollider shape = null!;
    private int untilMove, untilHide, untilShow;

    /// <summary>How far the wall has risen, from 0 (hidden) to 1 (fully raised).</summary>
    private float up;

    private Place now;

    /// <summary>Next position and height of the wall. The same as <see cref="now"/> unless the wall is about to move.</summary>
    private Place next;

    /// <summary>
    /// Raised when an ice wall appears, disappears or moves. Players who have zoomed in on their archer may not notice this.
    /// </summary>
    public static event Action? Changed;

    public override HitTargetType? TargetType => HitTargetType.IceWall;

    public override object? State => (IsShown, next.X, next.Height, untilMove, untilHide, untilShow);

    public IObstacleTurnHandler TurnHandler => this;

    public bool AllowsDirectShot => !IsShown;

    public bool BlocksDispersionReduction => IsShown;

    /// <summary>Whether the wall is in play. Also true while the wall is rising or moving.</summary>
    private bool IsShown { get; set; }

    public void Activate()
    {
        ObstaclesController.I.AddMovable(this);
        ObstaclesController.I.AddHideable(this);
        untilMove = PairTurns(turnsToMove);
        untilHide = PairTurns(turnsToHide);
        untilShow = PairTurns(turnsToShow);
        if (Random.Next(2) == 0) Show();
    }

    public void OnTurnPassed()
    {
        if (!IsShown)
        {
            if (--untilShow >= 0) return;
            untilHide = PairTurns(turnsToHide) - 1;
            untilMove = PairTurns(turnsToMove) - 1;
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
        else
        {
            return;
        }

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
        // A wall that moves sinks first and then rises at its next position.
        bool rises = IsShown && now == next;
        if (up == (rises ? 1 : 0))
        {
            if (!rises && IsShown) Move();
            return;
        }

        up = (rises ? up + Time.FixedDelta / RiseTime : up - Time.FixedDelta / SinkTime).Saturate();
        Put();
    }

    /// <summary>Lets the wall rise at a random position. If it is already in play, it moves there.</summary>
    private void Show()
    {
        IsShown = true;
        float x = float.Lerp(-MaxX, MaxX, Random.NextSingle());
        float top = float.Lerp(MinTop, MaxTop, Random.NextSingle());
        next = new(x, (top - Foot) / Peak);
    }

    /// <summary>Moves the hidden wall to its next position. Objects that are stuck in it disappear.</summary>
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

    /// <summary>Returns a random even number of turns. The range is in pairs of turns and includes both ends.</summary>
    private int PairTurns(Pair<int, int> range) => 2 * Random.Next(range.First, range.Second + 1);

    /// <summary>Position and height of the wall.</summary>
    /// <param name="X">x coordinate of the centre, in world units.</param>
    /// <param name="Height">Height in world units. The highest peak is slightly higher.</param>
    private readonly record struct Place(float X, float Height);

    private sealed class View : PaperDrawable
    {
        public required IceWall Wall { get; init; }

        protected override void Draw(Paper paper)
        {
            float height = Wall.now.Height * Style.Unit;
            float up = 1 - (Foot - Transform.Position.Y) / Wall.now.Height;
            if (up > 0) Look.Obstacles.IceWall(paper, new(0, (up - 1) * height), Width, height, up);
        }
    }
}
