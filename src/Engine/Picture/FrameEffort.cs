using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// Whether one processor can draw the next frame in time: all of them together work longer on it, because much has to be drawn on both sides of each border. A frame
/// that differs much from the one before counts as dear.
/// </summary>
internal sealed class FrameEffort
{
    /// <summary>Half of what a sixtieth of a second has.</summary>
    private static readonly TimeSpan enough = TimeSpan.FromMilliseconds(8);

    /// <summary>What one processor would have needed, compared with all together.</summary>
    private const double Alone = 0.6;

    /// <summary>So much more may be in a frame than in the one before.</summary>
    private const double MaxGrowth = 1.1;

    /// <summary>Of the last two frames. The quicker one counts: the other may have been held up by what else the machine does.</summary>
    private TimeSpan former = TimeSpan.MaxValue, last = TimeSpan.MaxValue;

    private int parts;

    public bool NeedsOne(SKPicture frame)
    {
        int usual = parts;
        parts = frame.GetApproximateOperationCount(includeNested: true);
        return (former < last ? former : last) < enough && parts <= usual * MaxGrowth;
    }

    public void Note(TimeSpan alone) => (former, last) = (last, alone);

    public void NoteBands(TimeSpan together) => (former, last) = (last, together * Alone);
}
