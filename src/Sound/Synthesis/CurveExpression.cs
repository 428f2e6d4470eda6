namespace Kelthorn.Sound.Synthesis;

/// <summary>
/// A parameter value as written in a sound file. It can change over time and vary randomly.
/// <para>"440" or "a4" is constant.</para>
/// <para>"880>220" falls from 880 to 220 over the whole sound.</para>
/// <para>"880>220@.05>200" reaches 220 after 0.05 seconds.</para>
/// <para>"440~5" varies by up to 5%, or by up to 5 dB if the value is a gain.</para>
/// <para>"*2" is twice a value of the played note, such as its pitch.</para>
/// </summary>
internal sealed class CurveExpression
{
    private readonly float[] values;

    /// <summary>Time of each value in seconds, or null if the text doesn't specify one.</summary>
    private readonly float?[] times;

    /// <summary>Maximum random deviation, in per cent or dB.</summary>
    private readonly float maxDeviation;

    public CurveExpression(string text)
    {
        var halves = text.Split('~');
        if (halves.Length == 2) maxDeviation = WordReader.ParseNumber(halves[1]);
        IsRelativeToNote = text[0] == '*';

        var breakpoints = halves[0].TrimStart('*').Split('>').Select(k => k.Split('@')).ToArray();
        values = [.. breakpoints.Select(k => Pitch.TryRead(k[0], out var pitch) ? pitch.Hz : WordReader.ParseNumber(k[0]))];
        times = [.. breakpoints.Select(k => k.Length == 2 ? WordReader.ParseNumber(k[1]) : (float?)null)];
        for (int i = 1; i < times.Length; i++)
        {
            if (times[i] < (times[i - 1] ?? 0))
                throw new FormatException($"the times in '{text}' are not in ascending order");
        }
    }

    /// <summary>Whether the value is relative to the played note, as in "*2".</summary>
    public bool IsRelativeToNote { get; }

    /// <summary>Returns the curve for one sound, with a new random deviation.</summary>
    /// <param name="random">Random number generator.</param>
    /// <param name="duration">Duration of the sound in seconds. Values without a time are spread evenly over it.</param>
    /// <param name="noteValue">Value of the played note that "*2" would double, such as its pitch.</param>
    /// <param name="inDecibels">Whether the random deviation is in dB rather than per cent.</param>
    public BreakpointCurve Evaluate(Random random, float duration, float noteValue = 1, bool inDecibels = false)
    {
        float deviation = maxDeviation * (2 * random.NextSingle() - 1);
        float factor = (IsRelativeToNote ? noteValue : 1) * (inDecibels ? 1 : 1 + deviation / 100);
        float offset = inDecibels ? deviation : 0;

        var curveValues = new float[values.Length];
        var curveTimes = new float[values.Length];
        for (int i = 0; i < values.Length; i++)
        {
            curveValues[i] = values[i] * factor + offset;
            curveTimes[i] = times[i] ?? (i == 0 ? 0 : duration * i / (values.Length - 1));
        }
        return new(curveValues, curveTimes);
    }

    /// <summary>Returns the initial value, with a new random deviation. Used for parameters that stay constant during a sound.</summary>
    public float EvaluateConstant(Random random, float noteValue = 1, bool inDecibels = false) => Evaluate(random, 1, noteValue, inDecibels).At(0);
}
