using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>Draws the wheel from which an obstacle hangs while it moves along a cord.</summary>
public sealed class TrolleyView : PaperDrawable
{
    /// <summary>Height of the wheel above its obstacle, in world units.</summary>
    public const float Above = 1.45f;

    /// <summary>Radius of the wheel, in canvas units.</summary>
    private const float Radius = 20;

    /// <summary>Distance from the obstacle's centre up to the end of the wheel's hook, in canvas units.</summary>
    private const float Hook = 30;

    /// <summary>Rotation of the wheel per world unit that it moves, in degrees.</summary>
    private const float Turn = 200;

    public required SpotController Spot { get; init; }

    /// <summary>
    /// Adds the cord along which the trolleys of a layout run. The cord connects the given pivots and is drawn behind the obstacles.
    /// </summary>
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
