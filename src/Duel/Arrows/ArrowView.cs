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

    /// <summary>How long a stuck arrow trembles, in seconds.</summary>
    private const float TrembleTime = 0.7f;

    /// <summary>Maximum angle by which a stuck arrow trembles, in degrees.</summary>
    private const float TrembleAngle = 7;

    /// <summary>Angular frequency at which a stuck arrow trembles, in radians per second.</summary>
    private const float TrembleRate = 95;

    /// <summary>Additional upward velocity of an arrow that bounces off, in world units per second.</summary>
    private const float BounceSpeed = 2.5f;

    /// <summary>How fast an arrow spins after it has bounced off, in radians per second.</summary>
    private const float TumbleSpin = 11;

    /// <summary>
    /// Cache key for pictures of arrows that aren't flying. All arrows share them, because many arrows accumulate in a battle.
    /// </summary>
    private static readonly object restingCacheKey = new();

    /// <summary>Bounds of an arrow's picture, in canvas units.</summary>
    private static readonly SKRect pictureBounds = new(-1.2f * HalfLength, -0.8f * HalfLength, 1.4f * HalfLength, 0.8f * HalfLength);

    private ArrowFlight? flight;
    /// <summary>The path before the last change of direction, and how long the arrow flew along it, in seconds.</summary>
    private (Arrow.Flight Path, float Time)? flightBeforeTurn;
    private float size = 1;
    /// <summary>When the arrow got stuck.</summary>
    private float stuckTime = float.NegativeInfinity;

    public ArrowKind Kind { get; init; }

    /// <summary>The pieces of the arrow to draw, such as <see cref="Arrow.ShaftPieces"/>. The default is the whole arrow.</summary>
    public Range Pieces { get; set; } = ..;

    /// <summary>Fraction of its damage that the arrow still has, from 0 to 1. Weaker arrows are more transparent.</summary>
    public float Strength { get; set; } = 1;

    /// <summary>The arrow's current path and the time since its launch, in seconds. Null if the arrow isn't flying.</summary>
    internal (Arrow.Flight Path, float Time)? Flight => flight is null ? null : (ToCanvas(flight), flight.DrawnFlightTime);

    /// <summary>
    /// The identity matrix while the arrow is flying, because the arrow and its trail are then drawn in world coordinates.
    /// </summary>
    protected override Matrix4x4 LocalToWorld => flight is null ? base.LocalToWorld : Matrix4x4.Identity;

    /// <summary>Starts drawing the arrow in flight.</summary>
    public void Fly(ArrowFlight newFlight)
    {
        flight = newFlight;
        Enabled = true;
    }

    /// <summary>Remembers the path so far, so that the trail stays in place. Call this before the arrow changes direction.</summary>
    public void RememberPath()
    {
        if (flight is not null) flightBeforeTurn = (ToCanvas(flight), flight.FlightTime);
    }

    /// <summary>Stops drawing the arrow in flight. Its trail fades out.</summary>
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

    /// <summary>Makes the arrow tremble after it has got stuck.</summary>
    public void Tremble() => stuckTime = Time.Now;

    /// <summary>Makes the arrow tumble to the ground, where it stays.</summary>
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

        // Copied, because the picture is painted on another thread, and the properties may have changed by then.
        var (kind, pieces, world) = (Kind, Pieces, paper.World);
        PictureCache.Draw(paper.Canvas, restingCacheKey, (kind, pieces, world.Name), pictureBounds, fullScale: 1, canvas =>
        {
            using var still = new Paper(canvas, world);
            Arrow.Draw(still, default, HalfLength, 0, kind, hasEdge: true, pieces: pieces);
        });
    }

    /// <summary>Converts a flight from world units to canvas units.</summary>
    private Arrow.Flight ToCanvas(ArrowFlight flight)
    {
        const float unit = Style.WorldUnit, pace = MathUtils.TrajectoryTimeScale;
        float speed = flight.GetLaunchSpeed() * pace * unit;
        return new(
            flight.LaunchPosition.ToCanvas(), new(speed * flight.GetCos(), -speed * flight.GetSin()),
            flight.GetGravity() * pace * pace * unit, flight.GetWind() * pace * pace * unit) { Previous = flightBeforeTurn };
    }
}
