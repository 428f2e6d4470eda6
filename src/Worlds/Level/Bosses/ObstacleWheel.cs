using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>
/// Boss of the ice world: a wheel of plates that rotates between the archers. Every third turn, the plates gather on one side and leave a
/// gap.
/// </summary>
public sealed class ObstacleWheel : Boss
{
    /// <summary>Distance of the plates from the centre of the wheel, in world units.</summary>
    private const float Radius = 2.9f;

    /// <summary>Rotation speed of the wheel, in degrees per second.</summary>
    private const float RotationSpeed = 32;

    /// <summary>How long the wheel takes to open or close the gap, in seconds.</summary>
    private const float OpeningTime = 1.2f;

    /// <summary>How long the wheel takes to grow to its full size, in seconds.</summary>
    private const float AppearingTime = 0.8f;

    /// <summary>Number of turns from one opening of the gap to the next.</summary>
    private const int OpeningInterval = 3;

    private readonly Transform[] plates = new Transform[Look.Bosses.PlateCount];

    /// <summary>Rotation of the wheel, in degrees anticlockwise.</summary>
    private float wheelAngle;

    /// <summary>How far the gap is open, from 0 to 1.</summary>
    private float openProgress;

    /// <summary>Scale of the wheel, from 0 to 1. The wheel grows at the start of the round.</summary>
    private float scale;

    private int turnCount;
    private bool isOpen, isClockwise, isRunning;

    public override void Activate()
    {
        isClockwise = plates[0].Object.Get<BaseObstacle>()!.Random.Next(2) == 0;
        isRunning = true;
    }

    public override void OnTurnPassed() => isOpen = ++turnCount % OpeningInterval == 0;

    protected override void OnCreated()
    {
        for (int i = 0; i < plates.Length; i++)
        {
            var plate = new SceneObject("Plate", Transform) { Layer = GameLayers.Obstacle };
            plate.Add(new BoxCollider { Size = new(0.44f * Radius, 0.2f * Radius) });
            plate.Add(new ObstacleDestroyLogic { IsDisabled = true });
            plate.Add<WallObstacle>();
            plates[i] = plate.Transform;
        }
        Object.Add(new View { Wheel = this });
        Place();
    }

    protected override void OnFixedStep()
    {
        if (!isRunning) return;
        float dt = Time.FixedDelta;
        scale = (scale + dt / AppearingTime).Saturate();
        wheelAngle += isClockwise ? -RotationSpeed * dt : RotationSpeed * dt;
        openProgress = (isOpen ? openProgress + dt / OpeningTime : openProgress - dt / OpeningTime).Saturate();
        Place();
    }

    private void Place()
    {
        for (int i = 0; i < plates.Length; i++)
        {
            float angle = Look.Bosses.GetPlateAngle(i, wheelAngle, openProgress).ToRadians();
            plates[i].LocalPosition = new(new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * Radius * scale, 0);
            plates[i].LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, angle - MathF.PI / 2);
        }
    }

    private sealed class View : PaperDrawable
    {
        public required ObstacleWheel Wheel { get; init; }

        protected override void Draw(Paper paper)
        {
            paper.Canvas.Scale(MathF.Max(0.001f, Wheel.scale));
            Look.Bosses.Wheel(paper, default, Radius * Style.WorldUnit, Wheel.wheelAngle, Wheel.openProgress);
        }
    }
}
