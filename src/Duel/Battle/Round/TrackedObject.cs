using System.Numerics;
using Kelthorn.Engine;

namespace Kelthorn.Battle;

/// <summary>An object that the camera keeps in view. Remembers the object's last position after it has been destroyed.</summary>
internal sealed class TrackedObject(Transform target)
{
    public Transform Target => target;

    /// <summary>Weight used to calculate the centre of the view, from 0 to 1. The target archer's weight can be higher.</summary>
    public float Weight { get; set; }

    public TrackState State { get; set; }

    public Vector3 LastPosition { get; private set; } = target.Position;

    /// <summary>Whether the object still exists and is active.</summary>
    public bool IsActive => target.Object is { IsDestroyed: false, IsActive: true };

    /// <summary>Current position, or the last known position if the object has been destroyed.</summary>
    public Vector3 Position => target.Object.IsDestroyed ? LastPosition : LastPosition = target.Position;

    /// <summary>Updates the weight according to the <see cref="State"/>. Called every frame.</summary>
    /// <param name="gain">Weight to add in this frame if the object is new.</param>
    /// <param name="loss">Weight to subtract in this frame if the object has landed or been destroyed.</param>
    public void UpdateWeight(float gain, float loss)
    {
        if (State == TrackState.Dead) Weight = Math.Max(0, Weight - loss);
        if (State != TrackState.New) return;
        Weight = Math.Min(1, Weight + gain);
        if (Weight >= 1) State = TrackState.Live;
    }
}

internal enum TrackState
{
    /// <summary>The object was added recently, and its weight is still increasing.</summary>
    New = 0,

    /// <summary>The object has its full weight.</summary>
    Live = 1,

    /// <summary>The object has landed or been destroyed, and its weight is decreasing.</summary>
    Dead = 2,
}
