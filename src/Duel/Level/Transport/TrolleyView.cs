using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>Draws the wheel that an obstacle hangs from while it moves along a cord.</summary>
public sealed class TrolleyView : PaperDrawable
{
    /// <summary>Height of the wheel above its obstacle, in world units.</summary>
    public const float WheelHeight = 1.45f;

    /// <summary>Radius of the wheel, in canvas units.</summary>
    private const float Radius = 20;

    /// <summary>How far above the obstacle's centre the wheel's hook ends, in canvas units.</summary>
    private const float HookOffset = 30;

    /// <summary>Rotation of the wheel in degrees per world unit travelled.</summary>
    private const float DegreesPerUnit = 200;

    public required SpotController Spot { get; init; }

    /// <summary>
    /// Adds a cord for trolleys, the wheels that obstacles hang from. The cord connects the given pivots and is drawn behind the obstacles.
    /// </summary>
    public static void AddCord(Transform layout, params IEnumerable<PivotController> pivots) => new SceneObject("Thread", layout).Add(new HangingCord
    {
        Pins = [.. pivots.Select(static pin => (pin.Transform.LocalPosition.XY() + new Vector2(0, WheelHeight)).ToCanvas()).OrderBy(static at => at.X)],
        SortingOrder = -1,
    });

    protected override void Draw(Paper paper)
    {
        var wheel = new SKPoint(0, -WheelHeight * Style.WorldUnit);
        float load = Spot.Transporter.Obstacle.IsAlive() ? -HookOffset : wheel.Y + Radius + 14;
        Obstacles.Trolley(paper, wheel, Radius, -Transform.Position.X * DegreesPerUnit, new(0, load));
    }

    private sealed class HangingCord : PaperDrawable
    {
        public required SKPoint[] Pins { get; init; }

        protected override void Draw(Paper paper) => Obstacles.TrolleyCord(paper, Pins);
    }
}
