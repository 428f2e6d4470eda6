namespace Kelthorn.Engine;

/// <summary>A smooth curve through a series of keyframes, for example to describe how a value changes over time.</summary>
public sealed class Curve
{
    private readonly CurveKey[] keys;

    public Curve(params IEnumerable<CurveKey> keys)
    {
        this.keys = [.. keys.OrderBy(k => k.Time)];
        if (this.keys.Length == 0) throw new ArgumentException("A curve needs at least one key.", nameof(keys));
    }

    public IReadOnlyList<CurveKey> Keys => keys;

    /// <summary>How the curve continues before its first key and after its last key.</summary>
    public CurveEnd Ends { get; init; }

    /// <summary>Time from the first key to the last.</summary>
    public float Length => keys[^1].Time - keys[0].Time;

    /// <summary>Creates a smooth curve through a series of points. The slope at each point is calculated from its two neighbours.</summary>
    public static Curve Through(params (float Time, float Value)[] points)
    {
        var sorted = points.OrderBy(p => p.Time).ToArray();
        return new(sorted.Select((p, i) =>
        {
            var (before, after) = (sorted[Math.Max(i - 1, 0)], sorted[Math.Min(i + 1, sorted.Length - 1)]);
            float slope = after.Time > before.Time ? (after.Value - before.Value) / (after.Time - before.Time) : 0;
            return new CurveKey(p.Time, p.Value, slope, slope);
        }));
    }

    public float Evaluate(float time)
    {
        time = MapTime(time);
        int next = Array.FindIndex(keys, k => k.Time > time);
        if (next == 0) return keys[0].Value;
        if (next < 0) return keys[^1].Value;

        var (a, b) = (keys[next - 1], keys[next]);
        if (float.IsInfinity(a.Out) || float.IsInfinity(b.In)) return a.Value; // a step

        float length = b.Time - a.Time;
        float t = (time - a.Time) / length;
        float u = 1 - t;
        return u * u * (1 + 2 * t) * a.Value + t * t * (1 + 2 * u) * b.Value + t * u * length * (u * a.Out - t * b.In);
    }

    /// <summary>
    /// Maps a time to the range between the first and last keys if the curve repeats or swings. Otherwise returns it unchanged.
    /// </summary>
    private float MapTime(float time)
    {
        if (Ends == CurveEnd.Hold || Length <= 0) return time;
        float cycles = (time - keys[0].Time) / Length;
        float cycleProgress = cycles - MathF.Floor(cycles);
        bool isReversed = Ends == CurveEnd.Swing && (int)MathF.Floor(cycles) % 2 != 0;
        return keys[0].Time + (isReversed ? 1 - cycleProgress : cycleProgress) * Length;
    }
}
