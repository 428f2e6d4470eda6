using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>What a frame has shown.</summary>
/// <param name="Look">Equal as long as only that changes which moves.</param>
/// <param name="Moving">Where it may look otherwise in the next frame, in pixels.</param>
/// <param name="IsComplete">All that belongs to it is painted, also what lies below a cover.</param>
internal readonly record struct SeenFrame(int Look, SKRectI Moving, bool IsComplete)
{
    /// <summary>Where it differs from the one before; nowhere if it is empty.</summary>
    public SKRectI DifferenceTo(SeenFrame former, SKRectI whole) => Look == former.Look ? FrameLayers.Unite(Moving, former.Moving) : whole;
}
