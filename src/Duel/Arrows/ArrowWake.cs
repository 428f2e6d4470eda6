using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;

namespace Kelthorn.Arrows;

/// <summary>Particle trail of an arrow. The particles stay in the air for a moment, even after the arrow has landed.</summary>
/// <param name="draw">
/// Draws the particles. Receives the arrow's path, the time since the launch and the flight duration, in seconds.
/// </param>
internal sealed class ArrowWake(Action<Paper, Arrow.Flight, float, float> draw) : PaperDrawable
{
    /// <summary>The arrow's path, and how long the arrow has flown along it, in seconds. Null before the launch.</summary>
    private (Arrow.Flight Path, float Time)? lastFlight;

    /// <summary>Time of the last frame in which the arrow was flying.</summary>
    private float lastFlightTime;

    /// <summary>The identity matrix, because the particles are drawn in world coordinates and don't move with the arrow.</summary>
    protected override Matrix4x4 LocalToWorld => Matrix4x4.Identity;

    protected override void OnFrame()
    {
        if (Transform.Parent?.Object.Get<ArrowView>()?.Flight is { } flight)
        {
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
