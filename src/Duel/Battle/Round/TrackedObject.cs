using System.Numerics;
using Kelthorn.Engine;

namespace Kelthorn.Battle;

/// <summary>Something that the camera follows. When it goes, the place where it was last seen stays.</summary>
internal sealed class TrackedObject(Transform target)
{
    public Transform Target => target;

    /// <summary>How much it counts, from 0 to 1.</summary>
    public float Weight { get; set; }

    public TrackState State { get; set; }

    public Vector3 LastPosition { get; private set; } = target.Position;

    public bool IsThere => target.Object is { IsDestroyed: false, IsActive: true };

    public Vector3 Position => target.Object.IsDestroyed ? LastPosition : LastPosition = target.Position;

    public void Fade(float gain, float loss)
    {
        if (State == TrackState.Dead) Weight = Math.Max(0, Weight - loss);
        if (State != TrackState.New) return;
        Weight = Math.Min(1, Weight + gain);
        if (Weight >= 1) State = TrackState.Live;
    }
}

internal enum TrackState
{
    /// <summary>Gaining weight.</summary>
    New = 0,
    Live = 1,

    /// <summary>Losing weight.</summary>
    Dead = 2,
}
