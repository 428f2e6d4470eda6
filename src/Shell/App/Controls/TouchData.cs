using System.Numerics;
using Kelthorn.Engine;

namespace Kelthorn.App;

/// <summary>A finger in one frame; places are in pixels, y up.</summary>
/// <param name="StartPosition">Where the gesture began.</param>
/// <param name="DeltaTime">Seconds since the finger's last sample.</param>
public readonly record struct TouchData(Vector2 Position, Vector2 StartPosition, float DeltaTime, TouchPhase Phase)
{
    public Vector2 Offset => Position - StartPosition;

    public static TouchData FromTouch(Touch touch, Vector2 start) => new(touch.Position, start, touch.Delta, touch.Phase);
}
