using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Arrows;

/// <summary>Draws an arrow and its trail from the shot onwards. Before that, the arrow is drawn as part of the archer.</summary>
public sealed class ArrowView : PaperDrawable
{
    /// <summary>Half the length of the shaft, in canvas units.</summary>
    public const float HalfLength = 46;

    /// <summary>How long an arrow trembles after getting stuck, in seconds.</summary>
    private const float TrembleTime = 0.7f;

    /// <summary>Maximum rotation of a trembling arrow to each side, in degrees.</summary>
    private const float TrembleAngle = 7;

    /// <summary>Angular frequency of the trembling, in radians per second.</summary>
    private const float TrembleRate = 95;

    /// <summary>Upward speed added when an arrow bounces off, in world units per second.</summary>
    private const float BounceSpeed = 2.5f;

    /// <summary>Rotation speed of an arrow that has bounced off, in radians per second.</summary>
    private const float TumbleSpin = 11;

    /// <summary>
    /// Cache key for images of arrows that aren't in flight. Shared by all arrows, because many of them accumulate during a battle.
    /// </summary>
    private static readonly object restingCacheKey = new();

    /// <summary>Bounds of the cached arrow image, in canvas units.</summary>
    private static readonly SKRect pictureBounds = new(-1.2f * HalfLength, -0.8f * HalfLength, 1.4f * HalfLength, 0.8f * HalfLength);

    private ArrowFlight? flight;

    /// <summary>Flight path before the most recent change of direction, and how long the arrow flew along it, in seconds.</summary>
    private (Arrow.Flight Path, float Time)? flightBeforeTurn;
    private float size = 1;

    /// <summary>Game time at which the arrow got stuck, in seconds.</summary>
    private float stuckTime = float.NegativeInfinity;

    public ArrowKind Kind { get; init; }

    /// <summary>The pieces of the arrow to draw, such as <see cref="Arrow.ShaftPieces"/>. The default is the whole arrow.</summary>
    public Range Pieces { get; set; } = ..;

    /// <summary>Remaining fraction of the arrow's damage, from 0 to 1. Weaker arrows are more transparent.</summary>
    public float Strength { get; set; } = 1;

    /// <summary>The arrow's current path and how long it has flown along it, in seconds. Null if the arrow isn't flying.</summary>
    internal (Arrow.Flight Path, float Time)? Flight => flight is null ? null : (ToCanvas(flight), flight.DrawnFlightTime);

    /// <summary>
    /// The identity matrix while the arrow is in flight, because the arrow and its trail are then drawn directly in world space.
    /// </summary>
    protected override Matrix4x4 LocalToWorld => flight is null ? base.LocalToWorld : Matrix4x4.Identity;

    /// <summary>Starts drawing the arrow in flight.</summary>
    public void Fly(ArrowFlight newFlight)
    {
        flight = newFlight;
        Enabled = true;
    }

    /// <summary>
    /// Stores the current flight path, so that the existing trail stays in place. Call this before the arrow changes direction.
    /// </summary>
    public void RememberPath()
    {
        if (flight is not null) flightBeforeTurn = (ToCanvas(flight), flight.FlightTime);
    }

    /// <summary>Stops drawing the arrow in flight and lets its trail fade out.</summary>
    public void EndFlight()
    {
        if (flight is null) return;
        var path = ToCanvas(flight);
        float endTime = flight.DrawnFlightTime;
        size = Trail.GetScale(Kind, path, endTime);
        TimedDrawing.Show(
            default, Trail.Duration, (paper, progress) => Trail.DrawRest(paper, Kind, path, endTime, progress * Trail.Duration), order: 0);
        flight = null;
    }

    /// <summary>Starts the trembling animation. Call this when the arrow gets stuck.</summary>
    public void Tremble() => stuckTime = Time.Now;

    /// <summary>Makes the arrow tumble to the ground and stay there.</summary>
    /// <param name="velocity">Initial velocity, in world units per second.</param>
    public void Fall(Vector2 velocity)
    {
        Transform.Free();
        Object.SetLayerRecursively(GameLayers.Arrow);
        Object.Add(new CapsuleCollider { Start = new(-ArrowTemplates.TipOffset, 0), End = new(ArrowTemplates.TipOffset, 0), Radius = 0.05f });
        var body = Object.Add(new Body { Mass = 0.5f, Friction = 0.5f, Bounce = 0.3f });
        body.Velocity = velocity + new Vector2(0, BounceSpeed);
        body.Spin = MathF.CopySign(TumbleSpin, velocity.X);
    }

    protected override void OnCreated() => Enabled = false;

    protected override void Draw(Paper paper)
    {
        using var fadePaint = Strength < 1 ? new SKPaint { Color = SKColors.White.WithAlpha((byte)(255 * float.Lerp(0.3f, 1, Strength))) } : null;
        if (fadePaint is not null) paper.Canvas.SaveLayer(fadePaint);
        if (flight is not null) Trail.Draw(paper, Kind, ToCanvas(flight), flight.DrawnFlightTime, HalfLength, Pieces);
        else DrawResting(paper);
        if (fadePaint is not null) paper.Canvas.Restore();
    }

    private void DrawResting(Paper paper)
    {
        float progress = (Time.Now - stuckTime) / TrembleTime;
        float angle = progress < 1 ? TrembleAngle * (1 - progress) * (1 - progress) * MathF.Sin(progress * TrembleRate * TrembleTime) : 0;
        paper.Canvas.RotateDegrees(angle, HalfLength, 0);
        paper.Canvas.Scale(size);

        // Copied because the image is rendered on another thread, and the properties may have changed by then.
        var (kind, pieces, world) = (Kind, Pieces, paper.World);
        PictureCache.Draw(paper.Canvas, restingCacheKey, (kind, pieces, world.Name), pictureBounds, fullScale: 1, canvas =>
        {
            using var still = new Paper(canvas, world);
            Arrow.Draw(still, default, HalfLength, 0, kind, hasEdge: true, pieces: pieces);
        });
    }

    /// <summary>Converts a flight path from world units to canvas units.</summary>
    private Arrow.Flight ToCanvas(ArrowFlight flight)
    {
        const float unit = Style.WorldUnit, pace = MathUtils.TrajectoryTimeScale;
        float speed = flight.GetLaunchSpeed() * pace * unit;
        return new(
            flight.LaunchPosition.ToCanvas(), new(speed * flight.GetCos(), -speed * flight.GetSin()),
            flight.GetGravity() * pace * pace * unit, flight.GetWind() * pace * pace * unit)
        {
            Previous = flightBeforeTurn,
            Face = flight.IsTowardRight ? 1 : -1,
        };
    }
}
