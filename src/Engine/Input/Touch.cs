using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>State of a finger on the touch screen in the current frame. The left mouse button also counts as a finger.</summary>
/// <param name="Id">ID of the finger until it is lifted. The left mouse button always has <see cref="MouseId"/>.</param>
/// <param name="Position">Position in pixels from the bottom left corner of the window.</param>
/// <param name="Phase">Whether the finger was put down, moved, kept still or lifted in this frame.</param>
/// <param name="DeltaTime">Time since the previous frame, in seconds. 0 in the first frame of the touch.</param>
public readonly record struct Touch(long Id, Vector2 Position, TouchPhase Phase, float DeltaTime)
{
    /// <summary>Touch ID of the left mouse button.</summary>
    public const long MouseId = 0;

    public bool HasEnded => Phase is TouchPhase.Ended or TouchPhase.Canceled;
}
