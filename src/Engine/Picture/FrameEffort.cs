using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// Decides whether a single CPU core can draw the next frame in time. A single core needs less processing time than several, which process
/// shapes at the border between two bands twice.
/// </summary>
internal sealed class FrameEffort
{
    /// <summary>Maximum drawing time for a single core: about half the duration of a frame at 60 frames per second.</summary>
    private static readonly TimeSpan maxSingleCoreTime = TimeSpan.FromMilliseconds(8);

    /// <summary>Estimated time that a single core needs for a frame, as a fraction of the time that all bands took together.</summary>
    private const double SingleCoreFraction = 0.6;

    /// <summary>
    /// Maximum number of drawing operations, relative to the previous frame. A frame with more operations is drawn in bands.
    /// </summary>
    private const double MaxGrowth = 1.1;

    /// <summary>
    /// Drawing times of the last two frames on a single core. Only the shorter one counts, because other programs may have delayed the
    /// other frame.
    /// </summary>
    private TimeSpan earlierTime = TimeSpan.MaxValue, latestTime = TimeSpan.MaxValue;

    private int operationCount;

    /// <summary>
    /// Returns whether a single core can draw this frame in time. Call this once per frame, because each frame is compared with the
    /// previous one.
    /// </summary>
    public bool IsSingleCoreEnough(SKPicture frame)
    {
        int previousCount = operationCount;
        operationCount = frame.GetApproximateOperationCount(includeNested: true);
        return (earlierTime < latestTime ? earlierTime : latestTime) < maxSingleCoreTime && operationCount <= previousCount * MaxGrowth;
    }

    /// <summary>Records the drawing time of a frame that a single core has drawn.</summary>
    public void RecordSingleCore(TimeSpan time) => (earlierTime, latestTime) = (latestTime, time);

    /// <summary>Records the drawing time of a frame that was drawn in bands.</summary>
    /// <param name="totalTime">Sum of the drawing times of all bands.</param>
    public void RecordBands(TimeSpan totalTime) => (earlierTime, latestTime) = (latestTime, totalTime * SingleCoreFraction);
}
