using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>A finger in this frame; the left mouse button is one too.</summary>
/// <param name="Position">Pixels from the lower left corner.</param>
/// <param name="Delta">Seconds since the last sample of this finger.</param>
public readonly record struct Touch(long Id, Vector2 Position, TouchPhase Phase, float Delta)
{
    /// <summary>The id of the touch that the left mouse button makes.</summary>
    public const long MouseId = 0;

    public bool IsOver => Phase is TouchPhase.Ended or TouchPhase.Canceled;
}
