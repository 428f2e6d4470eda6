using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>Summary of a drawn frame, used to find out what has changed in the next one.</summary>
/// <param name="StateHash">
/// Hash of everything that the drawing depends on. Frames with equal hashes differ only in their moving areas.
/// </param>
/// <param name="MovingArea">Area that may look different in the next frame even if the hash stays the same, in pixels.</param>
/// <param name="IsComplete">Whether all cached images in the frame have been painted, including hidden ones.</param>
internal readonly record struct DrawnFrame(int StateHash, SKRectI MovingArea, bool IsComplete)
{
    /// <summary>Returns the area that may have changed since the previous frame, in pixels. Empty if nothing has changed.</summary>
    public SKRectI DifferenceTo(DrawnFrame previous, SKRectI frameArea) =>
        StateHash == previous.StateHash ? FrameLayers.Unite(MovingArea, previous.MovingArea) : frameArea;
}
