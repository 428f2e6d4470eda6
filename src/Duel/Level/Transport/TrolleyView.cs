using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>The wheel on the thread that an obstacle hangs on.</summary>
public sealed class TrolleyView : PaperDrawable
{
    /// <summary>How far above its load the wheel runs.</summary>
    public const float Above = 1.45f;

    private const float Radius = 20, Hook = 30, Turn = 200;

    public required SpotController Spot { get; init; }

    /// <summary>The thread from pin to pin, from the left to the right, behind everything that rides on it.</summary>
    public static void AddThread(Transform layout, params IEnumerable<PivotController> pins) => new SceneObject("Thread", layout).Add(new HangingCord
    {
        Pins = [.. pins.Select(static pin => (pin.Transform.LocalPosition.XY() + new Vector2(0, Above)).OnCanvas()).OrderBy(static at => at.X)],
        SortingOrder = -1,
    });

    protected override void Draw(Paper paper)
    {
        var wheel = new SKPoint(0, -Above * Style.Unit);
        float load = Spot.Transporter.Obstacle.IsAlive() ? -Hook : wheel.Y + Radius + 14;
        Obstacles.Trolley(paper, wheel, Radius, -Transform.Position.X * Turn, new(0, load));
    }

    private sealed class HangingCord : PaperDrawable
    {
        public required SKPoint[] Pins { get; init; }

        protected override void Draw(Paper paper) => Obstacles.Route(paper, Pins);
    }
}
