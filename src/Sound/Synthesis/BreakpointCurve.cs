namespace Kelthorn.Sound.Synthesis;

/// <summary>Values at times. Positive ones are joined by equal ratios, as the ear hears pitch; others by straight lines.</summary>
internal readonly struct BreakpointCurve(float[] values, float[] times)
{
    public static BreakpointCurve Constant(float value) => new([value], [0]);

    public float At(float time)
    {
        int i = 1;
        while (i < values.Length && times[i] <= time) i++;
        if (i >= values.Length) return values[^1];
        float a = values[i - 1], b = values[i], share = (time - times[i - 1]) / (times[i] - times[i - 1]);
        return a > 0 && b > 0 ? a * MathF.Pow(b / a, share) : a + (b - a) * share;
    }
}
