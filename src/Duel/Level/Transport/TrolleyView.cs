using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>The wheel on the thread that an obstacle hangs on.</summary>
public sealed class TrolleyView : PaperDrawable
{
    /// <summary>How far above its load the wheel runs.</summary>
    public const float Above = 1.45f;

    private const float Radius = 20, Hook = 30, Turn = 200;

    public required SpotController Spot { get; init; }

    /// <summary>Threads and pins of a route, behind everything that rides on them.</summary>
    public static void AddRoute(Transform layout, PivotController start)
    {
        List<SKPoint> pins = [];
        for (var pivot = start; pivot is not null; pivot = pivot == start && pins.Count > 1 ? null : pivot.Transition?.NextPivot)
        {
            var place = pivot.Transform.LocalPosition;
            var pin = new SKPoint(place.X * Style.Unit, -(place.Y + Above) * Style.Unit);
            if (!pins.Contains(pin)) pins.Add(pin);
        }
        pins.Sort(static (a, b) => a.X != b.X ? a.X.CompareTo(b.X) : a.Y.CompareTo(b.Y));
        new SceneObject("Thread", layout).Add(new Thread { Pins = [.. pins], SortingOrder = -1 });
    }

    protected override void Draw(Paper paper)
    {
        var wheel = new SKPoint(0, -Above * Style.Unit);
        float load = Spot.Transporter.Obstacle.IsAlive() ? -Hook : wheel.Y + Radius + 14;
        Obstacles.Trolley(paper, wheel, Radius, -Transform.Position.X * Turn, new(0, load));
    }

    private sealed class Thread : PaperDrawable
    {
        public required SKPoint[] Pins { get; init; }

        protected override void Draw(Paper paper) => Obstacles.Route(paper, Pins);
    }
}
