using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;

namespace Kelthorn.Arrows;

/// <summary>What has fallen off an arrow. It hangs in the air for a moment, also when the arrow has come to rest.</summary>
/// <param name="draw">Gets the way, the seconds since the shot, and when the way was over.</param>
internal sealed class ArrowWake(Action<Paper, Arrow.Flight, float, float> draw) : PaperDrawable
{
    private (Arrow.Flight Way, float Time)? last;
    private float landed;

    /// <summary>It stays where it was lost.</summary>
    protected override Matrix4x4 Plane => Matrix4x4.Identity;

    protected override void OnFrame()
    {
        if (Transform.Parent?.Object.Get<ArrowView>()?.Flight is { } flight) (last, landed) = (flight, Time.Now);
        else if (last is not null && Time.Now - landed > Wake.Seconds) Object.Destroy();
    }

    protected override void Draw(Paper paper)
    {
        if (last is { } flight) draw(paper, flight.Way, flight.Time + Time.Now - landed, flight.Time);
    }
}
