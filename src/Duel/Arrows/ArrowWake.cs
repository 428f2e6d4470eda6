using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>Particle trail of an arrow. The particles stay in the air for a moment, even after the arrow has landed.</summary>
/// <param name="draw">
/// Draws the particles. Receives the arrow's flight path, the time since launch and the flight duration, both in seconds.
/// </param>
internal sealed class ArrowWake(Action<Paper, Arrow.Flight, float, float> draw) : PaperDrawable
{
    private ArrowView arrow = null!;

    /// <summary>The arrow's flight path and the flight time along it, in seconds. Null before the launch.</summary>
    private (Arrow.Flight Path, float Time)? lastFlight;

    /// <summary>Game time of the most recent frame in which the arrow was flying, in seconds.</summary>
    private float lastFlightTime;

    /// <summary>The identity matrix, because the particles are drawn directly in world space and don't move with the arrow.</summary>
    protected override Matrix4x4 LocalToWorld => Matrix4x4.Identity;

    protected override void OnCreated() => arrow = Transform.Parent!.Object.Get<ArrowView>()!;

    protected override void OnFrame()
    {
        if (arrow.Alive()?.Flight is { } flight)
        {
            Transform.Free();                               // the trail stays visible if the arrow breaks
            lastFlight = flight;
            lastFlightTime = Time.Now;
        }
        else if (lastFlight is not null && Time.Now - lastFlightTime > Wake.Lifetime)
        {
            Object.Destroy();
        }
    }

    protected override void Draw(Paper paper)
    {
        if (lastFlight is { } flight) draw(paper, flight.Path, flight.Time + Time.Now - lastFlightTime, flight.Time);
    }
}
