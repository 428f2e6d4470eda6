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
/// a while. Each of these phases lasts an even number of turns, so both archers face the same conditions. Add this component directly to
/// the layout object, without a <see cref="SpotController"/>.
/// </summary>
public sealed class IceWall : BaseObstacle, IObstacleControllerPart, IObstacleTurnHandler, IMovableObstacle, IHideableObstacle
{
    private const float RiseTime = 0.5f;
    private const float SinkTime = 0.35f;

    /// <summary>Width of the wall, in canvas units.</summary>
    private const float Width = 190;

    /// <summary>Height of the highest peak, as a multiple of <see cref="Placement.Height"/>.</summary>
    private const float PeakFactor = 1.04f;

    /// <summary>Maximum horizontal distance of the wall from the centre of the level, in world units.</summary>
    private const float MaxX = 3;

    /// <summary>y coordinate of the bottom of the wall, in world units.</summary>
    private const float BottomY = 2;

    /// <summary>Minimum y coordinate of the highest peak, in world units.</summary>
    private const float MinPeakY = 8.6f;

    /// <summary>Maximum y coordinate of the highest peak, in world units.</summary>
    private const float MaxPeakY = 9.4f;

    /// <summary>Minimum and maximum time before the wall moves to a new position, in pairs of turns (one turn per archer).</summary>
    private static readonly Pair<int, int> turnPairsToMove = new(1, 2);

    /// <summary>Minimum and maximum time before the wall disappears, in pairs of turns (one turn per archer).</summary>
    private static readonly Pair<int, int> turnPairsToHide = new(2, 3);

    /// <summary>Minimum and maximum time before the wall reappears, in pairs of turns (one turn per archer).</summary>
    private static readonly Pair<int, int> turnPairsToShow = new(1, 2);

    private Transform wall = null!;
    private PolygonCollider wallCollider = null!;
    private int turnsUntilMove, turnsUntilHide, turnsUntilShow;

    /// <summary>How far the wall has risen, from 0 (hidden) to 1 (fully raised).</summary>
    private float riseProgress;

    private Placement currentPlacement;

    /// <summary>Next position and height of the wall. Equals <see cref="currentPlacement"/> unless the wall is about to move.</summary>
    private Placement nextPlacement;

    /// <summary>
    /// Raised when an ice wall appears or moves. The HUD then explains the zoom button, because players who have zoomed in on their archer
    /// may not see the wall.
    /// </summary>
    public static event Action? Changed;

    public override HitTargetType? TargetType => HitTargetType.IceWall;

    public override object? State => (IsShown, nextPlacement.X, nextPlacement.Height, turnsUntilMove, turnsUntilHide, turnsUntilShow);

    public IObstacleTurnHandler TurnHandler => this;

    public bool AllowsDirectShot => !IsShown;

    public bool BlocksDispersionReduction => IsShown;

    /// <summary>Whether the wall is in play. Also true while the wall is rising or moving.</summary>
    private bool IsShown { get; set; }

    public void Activate()
    {
        ObstaclesController.I.AddMovable(this);
        ObstaclesController.I.AddHideable(this);
        turnsUntilMove = PairTurns(turnPairsToMove);
        turnsUntilHide = PairTurns(turnPairsToHide);
        turnsUntilShow = PairTurns(turnPairsToShow);
        if (Random.Next(2) == 0) Show();
    }

    public void OnTurnPassed()
    {
        if (!IsShown)
        {
            if (--turnsUntilShow >= 0) return;
            turnsUntilHide = PairTurns(turnPairsToHide) - 1;
            turnsUntilMove = PairTurns(turnPairsToMove) - 1;
            Show();
            Changed.Raise();
        }
        else if (--turnsUntilHide < 0)
        {
            turnsUntilShow = PairTurns(turnPairsToShow) - 1;
            IsShown = false;
        }
        else if (--turnsUntilMove < 0)
        {
            turnsUntilMove = PairTurns(turnPairsToMove) - 1;
            Show();
            Changed.Raise();
        }
    }

    public override float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect) => damage.Base;

    public override void SetIgnoreRaycast(bool on) { }

    protected override SceneObject CreateHitBox()
    {
        var wallObject = new SceneObject("Wall", Transform) { Layer = GameLayers.Obstacle };
        wall = wallObject.Transform;
        wallObject.Add<FixedStepInterpolation>();
        wallCollider = wallObject.Add(new PolygonCollider { Enabled = false });
        wallObject.Add(new View { Wall = this });
        return wallObject;
    }

    protected override void OnFixedStep()
    {
        // To move, the wall sinks first and then rises at its next position.
        bool rises = IsShown && currentPlacement == nextPlacement;
        if (riseProgress == (rises ? 1 : 0))
        {
            if (!rises && IsShown) Move();
            return;
        }

        riseProgress = (rises ? riseProgress + Time.FixedDelta / RiseTime : riseProgress - Time.FixedDelta / SinkTime).Saturate();
        UpdateWall();
    }

    /// <summary>Makes the wall rise at a random position. If it is already in play, it sinks first.</summary>
    private void Show()
    {
        IsShown = true;
        float x = float.Lerp(-MaxX, MaxX, Random.NextSingle());
        float peakY = float.Lerp(MinPeakY, MaxPeakY, Random.NextSingle());
        nextPlacement = new(x, (peakY - BottomY) / PeakFactor);
    }

    /// <summary>Moves the fully sunk wall to its next position.</summary>
    private void Move()
    {
        currentPlacement = nextPlacement;
        wallCollider.Points =
        [
            .. Look.Obstacles.IceWallOutline
                .Select(point => new Vector2(point.X * Width / Style.WorldUnit, point.Y * currentPlacement.Height)),
        ];
        UpdateWall();
        SoundManager.PlaySound("IceBreak", wall.Position);
        VisualParticle.SpawnToward(PoolController.I.IceDestroy, new(currentPlacement.X, BottomY), Vector2.UnitY);
    }

    /// <summary>Applies <see cref="riseProgress"/>. If the wall has fully sunk, the objects stuck in it are destroyed.</summary>
    private void UpdateWall()
    {
        wall.LocalPosition = new(currentPlacement.X, BottomY - (1 - riseProgress) * currentPlacement.Height, 0);
        wallCollider.Enabled = riseProgress > 0;
        if (riseProgress > 0) return;
        foreach (var stuck in wall.Children.ToArray()) stuck.Object.Destroy();
    }

    /// <summary>Returns a random even number of turns. The range is in pairs of turns and includes both ends.</summary>
    private int PairTurns(Pair<int, int> range) => 2 * Random.Next(range.First, range.Second + 1);

    /// <summary>Position and height of the wall.</summary>
    /// <param name="X">x coordinate of the centre, in world units.</param>
    /// <param name="Height">Height in world units. The highest peak extends slightly beyond it.</param>
    private readonly record struct Placement(float X, float Height);

    private sealed class View : PaperDrawable
    {
        public required IceWall Wall { get; init; }

        protected override void Draw(Paper paper)
        {
            if (Wall.riseProgress == 0) return;             // while hidden, the wall may still be gliding to its next position
            float height = Wall.currentPlacement.Height * Style.WorldUnit;
            float riseProgress = 1 - (BottomY - Transform.Position.Y) / Wall.currentPlacement.Height;
            if (riseProgress > 0)
                Look.Obstacles.IceWall(paper, new(0, (riseProgress - 1) * height), Width, height, riseProgress);
        }
    }
}
