using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>A tower on wheels that rolls to and fro, opens its windows and carries a <see cref="TowerCannon"/>.</summary>
public sealed class CastleTower : Script
{
    /// <summary>Scale of the tower, in canvas units. The walls are three times as high.</summary>
    public const float Size = 110;

    /// <summary>Duration of a step, in seconds.</summary>
    private const float MoveDuration = 0.5f;

    /// <summary>Pause between two steps, in seconds.</summary>
    private const float Pause = 0.3f;

    /// <summary>How long a window takes to open or close, in seconds.</summary>
    private const float ShutterTime = 0.35f;

    /// <summary>Rotation speed of the wheels, in degrees per second.</summary>
    private const float WheelTurn = 160;

    /// <summary>Relative probability of each window.</summary>
    private static readonly int[] windowRates = [3, 3, 1, 1];

    /// <summary>How far each window is open, from 0 to 1.</summary>
    private readonly float[] open = new float[windowRates.Length];

    /// <summary>Current position of the tower, as the number of steps to the left of its start position.</summary>
    private int step;

    /// <summary>Rotation of the wheels, in degrees anticlockwise.</summary>
    private float roll;

    public CastleTowerParams Params { get; init; } = new();

    public TowerCannon Cannon { get; private set; } = null!;

    /// <summary>Index of the chosen window, or -1 if none has been chosen yet.</summary>
    public int WindowIndex { get; private set; } = -1;

    public static CastleTower Create(Transform layout, float x, float y)
    {
        var tower = new SceneObject(nameof(CastleTower), layout);
        tower.Transform.Position = new(x, y, 0);
        return tower.Add<CastleTower>();
    }

    /// <summary>Chooses a random window for <see cref="OpenWindow"/>. Some windows are more likely than others.</summary>
    public void ChooseWindow(Random random)
    {
        int draw = random.Next(windowRates.Sum());
        WindowIndex = 0;
        while (draw >= windowRates[WindowIndex]) draw -= windowRates[WindowIndex++];
    }

    public IEnumerator OpenWindow() => MoveShutters(1);

    public IEnumerator CloseWindow() => MoveShutters(0);

    /// <summary>Rolls the tower a random number of steps to the left or right, within its range.</summary>
    public IEnumerator Move(Random random)
    {
        int goal = PickStep(random);
        while (step != goal)
        {
            int way = Math.Sign(goal - step);
            float from = Transform.Position.X;
            float to = from - way * Params.StepLength;
            for (float time = 0; time < MoveDuration; time += Time.Delta)
            {
                Place(float.Lerp(from, to, (time / MoveDuration).Saturate()));
                roll += way * WheelTurn * Time.Delta;
                yield return null;
            }

            Place(to);
            step += way;
            if (step != goal) yield return Wait.Seconds(Pause);
        }
    }

    protected override void OnCreated()
    {
        var body = new SceneObject("Walls", Transform) { Layer = GameLayers.Obstacle };
        body.Transform.LocalPosition = new Vector3(0.06f, 1.5f, 0) * (Size / Style.Unit);
        body.Add(new BoxCollider { Size = new Vector2(1.16f, 3) * (Size / Style.Unit) });
        body.Add(new ObstacleDestroyLogic { IsDisabled = true });
        body.Add<WallObstacle>();
        Cannon = TowerCannon.Create(this);
        Object.Add(new View { Tower = this });
    }

    /// <summary>Returns a random new value for <see cref="step"/>, which is always different from the current one.</summary>
    private int PickStep(Random random)
    {
        int last = Params.MaxSteps, jump = Params.MaxJump;
        if (step == 0) return random.Next(1, jump + 1);
        bool isForward = step < last && random.Next(2) == 0;
        int goal = isForward ? random.Next(step + 1, Math.Max(step + 2, step + jump)) : random.Next(step - jump, step);
        return Math.Clamp(goal, 0, last);
    }

    /// <summary>Opens or closes the chosen window. Does nothing if none has been chosen.</summary>
    /// <param name="wanted">1 to open the window, 0 to close it.</param>
    private IEnumerator MoveShutters(float wanted)
    {
        if (WindowIndex < 0) yield break;
        while (open[WindowIndex] != wanted)
        {
            open[WindowIndex] += Math.Clamp(wanted - open[WindowIndex], -Time.Delta / ShutterTime, Time.Delta / ShutterTime);
            yield return null;
        }
    }

    private void Place(float x) => Transform.Position = Transform.Position with { X = x };

    private sealed class View : PaperDrawable
    {
        public required CastleTower Tower { get; init; }

        protected override void Draw(Paper paper) => Look.Bosses.CastleTower(
            paper, default, Size, Tower.roll, Tower.open, Tower.Cannon.Elevation, Tower.Cannon.HealthFraction, Tower.Cannon.ChargeFraction);
    }
}
