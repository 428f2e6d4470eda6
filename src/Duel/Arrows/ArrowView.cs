using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Arrows;

/// <summary>
/// What one sees of an arrow. In the hand and on the bow the archer's figure draws it, between his arms; from the shot on it is here, with what it leaves
/// behind it, and after the flight it trembles where it sticks.
/// </summary>
public sealed class ArrowView : PaperDrawable
{
    /// <summary>Half the length of its shaft in canvas units.</summary>
    public const float Half = 46;

    private const float TrembleTime = 0.7f, TrembleAngle = 7, TrembleRate = 95;

    /// <summary>Of an arrow that falls: units a second upwards, radians a second.</summary>
    private const float Hop = 2.5f, TumbleSpin = 11;

    /// <summary>All arrows that lie or stick somewhere share their pictures: a battle collects many.</summary>
    private static readonly object resting = new();

    private static readonly SKRect area = new(-1.2f * Half, -0.8f * Half, 1.4f * Half, 0.8f * Half);

    private ArrowFlight? flight;
    private (Arrow.Flight Way, float Time)? former;
    private float size = 1;
    private float stuckAt = float.NegativeInfinity;

    public ArrowKind Kind { get; init; }

    /// <summary>What is left of it.</summary>
    public Range Pieces { get; set; } = ..;

    /// <summary>It pales as this goes down from 1.</summary>
    public float Strength { get; set; } = 1;

    /// <summary>Its way, and how far along it is; null unless it flies.</summary>
    internal (Arrow.Flight Way, float Time)? Flight => flight is null ? null : (OnCanvas(flight), flight.ShownTime);

    /// <summary>A flight is drawn in the space of the world.</summary>
    protected override Matrix4x4 Plane => flight is null ? base.Plane : Matrix4x4.Identity;

    public void Fly(ArrowFlight along) => (flight, Enabled) = (along, true);

    /// <summary>It is about to go another way. What it has left behind it stays where it is.</summary>
    public void Turn()
    {
        if (flight is not null) former = (OnCanvas(flight), flight.FlownTime);
    }

    /// <summary>What lies behind it stays until it has faded.</summary>
    public void Land()
    {
        if (flight is null) return;
        var (way, end) = (OnCanvas(flight), flight.ShownTime);
        size = Trail.SizeOf(Kind, way, end);
        VisitorView.Show(default, Trail.Longest, (paper, part) => Trail.DrawRest(paper, Kind, way, end, part * Trail.Longest), order: 0);
        flight = null;
    }

    /// <summary>It has come to a sudden stop.</summary>
    public void Tremble() => stuckAt = Time.Now;

    /// <summary>Nothing holds it any more: it tumbles to the ground and stays there.</summary>
    public void Fall(Vector2 velocity)
    {
        Transform.Free();
        Object.SetLayerOfAll(GameLayers.Arrow);
        Object.Add(new CapsuleCollider { From = new(-ArrowTemplates.TipAt, 0), To = new(ArrowTemplates.TipAt, 0), Radius = 0.05f });
        var body = Object.Add(new Body { Mass = 0.5f, Friction = 0.5f, Bounce = 0.3f });
        body.Velocity = velocity + new Vector2(0, Hop);
        body.Spin = MathF.CopySign(TumbleSpin, velocity.X);
    }

    protected override void OnCreated() => Enabled = false;

    protected override void Draw(Paper paper)
    {
        using var pale = Strength < 1 ? new SKPaint { Color = SKColors.White.WithAlpha((byte)(255 * float.Lerp(0.3f, 1, Strength))) } : null;
        if (pale is not null) paper.Canvas.SaveLayer(pale);
        if (flight is not null) Trail.Draw(paper, Kind, OnCanvas(flight), flight.ShownTime, Half, Pieces);
        else DrawResting(paper);
        if (pale is not null) paper.Canvas.Restore();
    }

    private void DrawResting(Paper paper)
    {
        float since = (Time.Now - stuckAt) / TrembleTime;
        float angle = since < 1 ? TrembleAngle * (1 - since) * (1 - since) * MathF.Sin(since * TrembleRate * TrembleTime) : 0;
        paper.Canvas.RotateDegrees(angle, Half, 0);
        paper.Canvas.Scale(size);
        var (kind, pieces, world) = (Kind, Pieces, paper.World);            // another thread paints it, when these may have changed
        PictureCache.Draw(paper.Canvas, resting, (kind, pieces, world.Name), area, fullScale: 1, canvas =>
        {
            using var still = new Paper(canvas, world);
            Arrow.Draw(still, default, Half, 0, kind, edge: true, pieces: pieces);
        });
    }

    private Arrow.Flight OnCanvas(ArrowFlight flight)
    {
        const float unit = Style.Unit, pace = MathUtils.TrajectoryTimeScale;
        float speed = flight.GetLaunchSpeed() * pace * unit;
        return new(
            flight.LaunchPosition.OnCanvas(), new(speed * flight.GetCos(), -speed * flight.GetSin()),
            flight.GetGravity() * pace * pace * unit, flight.GetWind() * pace * pace * unit) { Former = former };
    }
}
