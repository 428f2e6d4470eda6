using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Plates that turn round a middle. In one turn of three they all crowd together on one side, and the way is open.</summary>
public sealed class ObstacleWheel : Boss
{
    private const float Radius = 2.9f, RotationSpeed = 32, OpeningTime = 1.2f, AppearingTime = 0.8f;
    private const int TurnsOfRound = 3;

    private readonly Transform[] plates = new Transform[Look.Bosses.Plates];
    private float turn, open, size;
    private int turns;
    private bool isOpen, isClockwise, isRunning;

    public override void Activate()
    {
        isClockwise = plates[0].Object.Get<BaseObstacle>()!.Random.Next(2) == 0;
        isRunning = true;
    }

    public override void OnTurnPassed() => isOpen = ++turns % TurnsOfRound == 0;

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
        size = (size + dt / AppearingTime).Saturate();
        turn += isClockwise ? -RotationSpeed * dt : RotationSpeed * dt;
        open = (isOpen ? open + dt / OpeningTime : open - dt / OpeningTime).Saturate();
        Place();
    }

    private void Place()
    {
        for (int i = 0; i < plates.Length; i++)
        {
            float angle = Look.Bosses.GetPlateAngle(i, turn, open).ToRadians();
            plates[i].LocalPosition = new(new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * Radius * size, 0);
            plates[i].LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, angle - MathF.PI / 2);
        }
    }

    private sealed class View : PaperDrawable
    {
        public required ObstacleWheel Wheel { get; init; }

        protected override void Draw(Paper paper)
        {
            paper.Canvas.Scale(MathF.Max(0.001f, Wheel.size));
            Look.Bosses.Wheel(paper, default, Radius * Style.Unit, Wheel.turn, Wheel.open);
        }
    }
}
