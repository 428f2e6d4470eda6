namespace Kelthorn.Sound.Synthesis;

/// <summary>
/// A number as it is written, which may move: "440", "a4", "880>220" (even steps over the sound's life),
/// "880>220@.05>200" (220 after .05 s), "440~5" (by chance up to 5 % off, or 5 dB for a gain), "*2" (twice the note's own).
/// </summary>
internal sealed class Curve
{
    private readonly float[] values;
    private readonly float?[] times;
    private readonly float chance;

    public Curve(string text)
    {
        var halves = text.Split('~');
        if (halves.Length == 2) chance = BookWords.Number(halves[1]);
        IsOfNote = text[0] == '*';
        var knots = halves[0].TrimStart('*').Split('>').Select(k => k.Split('@')).ToArray();
        values = [.. knots.Select(k => Pitch.TryRead(k[0], out var pitch) ? pitch.Hz : BookWords.Number(k[0]))];
        times = [.. knots.Select(k => k.Length == 2 ? BookWords.Number(k[1]) : (float?)null)];
        for (int i = 1; i < times.Length; i++)
        {
            if (times[i] < (times[i - 1] ?? 0)) throw new FormatException($"'{text}' goes back in time");
        }
    }

    /// <summary>It begins with "*".</summary>
    public bool IsOfNote { get; }

    /// <summary>What the number does in one sound: chance is drawn, "*" and missing times are filled in.</summary>
    public BreakpointCurve Draw(Random random, float life, float note = 1, bool decibels = false)
    {
        float off = chance * (2 * random.NextSingle() - 1);
        float factor = (IsOfNote ? note : 1) * (decibels ? 1 : 1 + off / 100), more = decibels ? off : 0;
        var drawn = new float[values.Length];
        var when = new float[values.Length];
        for (int i = 0; i < values.Length; i++)
        {
            drawn[i] = values[i] * factor + more;
            when[i] = times[i] ?? (i == 0 ? 0 : life * i / (values.Length - 1));
        }
        return new(drawn, when);
    }

    /// <summary>A number that stays as it is during one sound.</summary>
    public float DrawOne(Random random, float note = 1, bool decibels = false) => Draw(random, 1, note, decibels).At(0);
}
