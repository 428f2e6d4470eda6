using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// Decides whether a single CPU core can draw the next frame in time. Otherwise, the frame is split into horizontal bands that several
/// cores draw. That takes more CPU time in total, because shapes on the border between two bands are processed twice.
/// </summary>
internal sealed class FrameEffort
{
    /// <summary>Maximum drawing time for a single core: about half the duration of a frame at 60 frames per second.</summary>
    private static readonly TimeSpan maxSingleCoreTime = TimeSpan.FromMilliseconds(8);

    /// <summary>
    /// Estimated single-core drawing time of a frame, as a fraction of the total CPU time when several cores share the frame.
    /// </summary>
    private const double SingleCoreFraction = 0.6;

    /// <summary>
    /// Maximum number of drawing operations for a single core, relative to the previous frame. A frame with more operations is split
    /// between several cores.
    /// </summary>
    private const double MaxGrowth = 1.1;

    /// <summary>
    /// Single-core drawing times of the two most recent frames, estimated for frames that several cores drew. Only the shorter time counts,
    /// because other programs may have delayed the other frame.
    /// </summary>
    private TimeSpan earlierTime = TimeSpan.MaxValue, latestTime = TimeSpan.MaxValue;

    private int operationCount;

    /// <summary>
    /// Returns whether a single core can draw this frame in time. Call this exactly once per frame, because each frame is compared with the
    /// previous one.
    /// </summary>
    public bool IsSingleCoreEnough(SKPicture frame)
    {
        int previousCount = operationCount;
        operationCount = frame.GetApproximateOperationCount(includeNested: true);
        return (earlierTime < latestTime ? earlierTime : latestTime) < maxSingleCoreTime && operationCount <= previousCount * MaxGrowth;
    }

    /// <summary>Records the drawing time of a frame that was drawn on a single core.</summary>
    public void RecordSingleCore(TimeSpan time) => (earlierTime, latestTime) = (latestTime, time);

    /// <summary>Records the drawing time of a frame that was split between several cores.</summary>
    /// <param name="totalTime">Sum of the drawing times on all cores.</param>
    public void RecordBands(TimeSpan totalTime) => (earlierTime, latestTime) = (latestTime, totalTime * SingleCoreFraction);
}
