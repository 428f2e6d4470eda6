using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>Describes a drawn frame, so that the next one can be compared with it.</summary>
/// <param name="StateHash">Hash of everything that the drawing depends on. Frames with equal hashes only differ in their moving areas.</param>
/// <param name="MovingArea">Area that may look different in the next frame even if the hash stays the same, in pixels.</param>
/// <param name="IsComplete">Whether everything in the frame is painted, even if a cover hides it.</param>
internal readonly record struct DrawnFrame(int StateHash, SKRectI MovingArea, bool IsComplete)
{
    /// <summary>
    /// Returns the area in which this frame may differ from the previous one, in pixels. It is empty if nothing has changed.
    /// </summary>
    public SKRectI DifferenceTo(DrawnFrame previous, SKRectI frameArea) => StateHash == previous.StateHash ? FrameLayers.Unite(MovingArea, previous.MovingArea) : frameArea;
}
