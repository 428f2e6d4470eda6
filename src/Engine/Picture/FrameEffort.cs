using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// Decides whether a single CPU core can draw the next frame in time. A single core needs less processing time than several, which process
/// shapes at the border between two bands twice.
/// </summary>
internal sealed class FrameEffort
{
    /// <summary>Maximum drawing time for a single core: about half the duration of a frame at 60 frames per second.</summary>
    private static readonly TimeSpan enough = TimeSpan.FromMilliseconds(8);

    /// <summary>Estimated time that a single core needs for a frame, as a fraction of the time that all bands took together.</summary>
    private const double Alone = 0.6;

    /// <summary>
    /// Maximum number of drawing operations, relative to the previous frame. A frame with more operations is drawn in bands.
    /// </summary>
    private const double MaxGrowth = 1.1;

    /// <summary>
    /// Drawing times of the last two frames on a single core. Only the shorter one counts, because other programs may have delayed the
    /// other frame.
    /// </summary>
    private TimeSpan former = TimeSpan.MaxValue, last = TimeSpan.MaxValue;

    private int parts;

    /// <summary>
    /// Returns whether a single core can draw this frame in time. Call this once per frame, because each frame is compared with the
    /// previous one.
    /// </summary>
    public bool NeedsOne(SKPicture frame)
    {
        int usual = parts;
        parts = frame.GetApproximateOperationCount(includeNested: true);
        return (former < last ? former : last) < enough && parts <= usual * MaxGrowth;
    }

    /// <summary>Records the drawing time of a frame that a single core has drawn.</summary>
    public void Note(TimeSpan alone) => (former, last) = (last, alone);

    /// <summary>Records the drawing time of a frame that was drawn in bands.</summary>
    /// <param name="together">Sum of the drawing times of all bands.</param>
    public void NoteBands(TimeSpan together) => (former, last) = (last, together * Alone);
}
