using System.Numerics;
using Kelthorn.Engine;

namespace Kelthorn.App;

/// <summary>State of a touch in a single frame.</summary>
/// <param name="Position">Position in pixels from the bottom left corner of the window.</param>
/// <param name="StartPosition">Position where the finger was put down, in pixels from the bottom left corner of the window.</param>
/// <param name="DeltaTime">Time since the previous frame, in seconds. 0 in the frame in which the finger is put down.</param>
/// <param name="Phase">Whether the finger was put down, moved, kept still or lifted in this frame.</param>
public readonly record struct TouchData(Vector2 Position, Vector2 StartPosition, float DeltaTime, TouchPhase Phase)
{
    public Vector2 Offset => Position - StartPosition;

    public static TouchData FromTouch(Touch touch, Vector2 start) => new(touch.Position, start, touch.DeltaTime, touch.Phase);
}
