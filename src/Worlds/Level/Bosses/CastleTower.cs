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
    /// <summary>Approximate width of the tower, in canvas units. The walls are three times as high.</summary>
    public const float Size = 110;

    /// <summary>How long the tower takes to roll one step, in seconds.</summary>
    private const float MoveDuration = 0.5f;

    /// <summary>Pause between two steps, in seconds.</summary>
    private const float Pause = 0.3f;

    /// <summary>How long a window takes to open or close, in seconds.</summary>
    private const float ShutterTime = 0.35f;

    /// <summary>Rotation speed of the wheels, in degrees per second.</summary>
    private const float WheelSpeed = 160;

    /// <summary>Relative probability of choosing each window, by window index.</summary>
    private static readonly int[] windowWeights = [3, 3, 1, 1];

    /// <summary>How far each window is open, from 0 (closed) to 1 (fully open).</summary>
    private readonly float[] windowOpenness = new float[windowWeights.Length];

    /// <summary>Current position of the tower, as the number of steps to the left of its start position.</summary>
    private int currentStep;

    /// <summary>Rotation of the wheels, in degrees anticlockwise.</summary>
    private float wheelAngle;

    public CastleTowerParams Params { get; init; } = new();

    public TowerCannon Cannon { get; private set; } = null!;

    /// <summary>Index of the most recently chosen window, or -1 if none has been chosen yet.</summary>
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
        int draw = random.Next(windowWeights.Sum());
        WindowIndex = 0;
        while (draw >= windowWeights[WindowIndex]) draw -= windowWeights[WindowIndex++];
    }

    public IEnumerator OpenWindow() => MoveShutters(1);

    public IEnumerator CloseWindow() => MoveShutters(0);

    /// <summary>Coroutine that rolls the tower a random number of steps to the left or right, within its range.</summary>
    public IEnumerator Move(Random random)
    {
        int targetStep = PickStep(random);
        while (currentStep != targetStep)
        {
            int direction = Math.Sign(targetStep - currentStep);
            float startX = Transform.Position.X;
            float endX = startX - direction * Params.StepLength;
            for (float time = 0; time < MoveDuration; time += Time.Delta)
            {
                SetX(float.Lerp(startX, endX, (time / MoveDuration).Saturate()));
                wheelAngle += direction * WheelSpeed * Time.Delta;
                yield return null;
            }

            SetX(endX);
            currentStep += direction;
            if (currentStep != targetStep) yield return Wait.Seconds(Pause);
        }
    }

    protected override void OnCreated()
    {
        var body = new SceneObject("Walls", Transform) { Layer = GameLayers.Obstacle };
        body.Transform.LocalPosition = new Vector3(0.06f, 1.5f, 0) * (Size / Style.WorldUnit);
        body.Add(new BoxCollider { Size = new Vector2(1.16f, 3) * (Size / Style.WorldUnit) });
        body.Add(new ObstacleDestroyLogic { IsDisabled = true });
        body.Add<WallObstacle>();
        Cannon = TowerCannon.Create(this);
        Object.Add(new View { Tower = this });
    }

    /// <summary>Returns a random target for <see cref="currentStep"/> that differs from the current value.</summary>
    private int PickStep(Random random)
    {
        int last = Params.MaxSteps, jump = Params.MaxJump;
        if (currentStep == 0) return random.Next(1, jump + 1);
        bool isForward = currentStep < last && random.Next(2) == 0;
        int targetStep = isForward ? random.Next(currentStep + 1, Math.Max(currentStep + 2, currentStep + jump)) : random.Next(currentStep - jump, currentStep);
        return Math.Clamp(targetStep, 0, last);
    }

    /// <summary>Coroutine that opens or closes the chosen window. Does nothing if none has been chosen.</summary>
    /// <param name="target">1 to open the window, 0 to close it.</param>
    private IEnumerator MoveShutters(float target)
    {
        if (WindowIndex < 0) yield break;
        while (windowOpenness[WindowIndex] != target)
        {
            windowOpenness[WindowIndex] += Math.Clamp(target - windowOpenness[WindowIndex], -Time.Delta / ShutterTime, Time.Delta / ShutterTime);
            yield return null;
        }
    }

    private void SetX(float x) => Transform.Position = Transform.Position with { X = x };

    private sealed class View : PaperDrawable
    {
        public required CastleTower Tower { get; init; }

        protected override void Draw(Paper paper) => Look.Bosses.CastleTower(
            paper, default, Size, Tower.wheelAngle, Tower.windowOpenness,
            Tower.Cannon.IsAlive ? Tower.Cannon.BarrelAngle : null, Tower.Cannon.HealthFraction, Tower.Cannon.ChargeFraction);
    }
}
