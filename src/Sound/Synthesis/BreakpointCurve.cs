namespace Kelthorn.Sound.Synthesis;

/// <summary>
/// A value that changes over time, interpolated between breakpoints. Interpolation is exponential between positive values, which makes
/// pitch slides sound even, and linear otherwise.
/// </summary>
/// <param name="values">Values at the breakpoints.</param>
/// <param name="times">Times of the breakpoints in seconds, in ascending order.</param>
internal readonly struct BreakpointCurve(float[] values, float[] times)
{
    public static BreakpointCurve Constant(float value) => new([value], [0]);

    public float At(float time)
    {
        int i = 1;
        while (i < values.Length && times[i] <= time) i++;
        if (i >= values.Length) return values[^1];

        float start = values[i - 1];
        float end = values[i];
        float progress = (time - times[i - 1]) / (times[i] - times[i - 1]);
        return start > 0 && end > 0 ? start * MathF.Pow(end / start, progress) : start + (end - start) * progress;
    }
}
