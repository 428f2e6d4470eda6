namespace Kelthorn.Sound.Scores;

/// <summary>
/// Volume of a tune over time, defined by dynamic markings such as "p" and "f". Between two markings, the volume changes linearly.
/// </summary>
internal sealed class Dynamics
{
    private static readonly Dictionary<string, float> decibels = new()
    {
        ["pp"] = -13, ["p"] = -9, ["mp"] = -5.5f, ["mf"] = -2.5f, ["f"] = 0, ["ff"] = 2,
    };

    private readonly List<(float Beat, float Decibels)> marks = [];

    public void Add(float beat, string mark)
    {
        if (!decibels.TryGetValue(mark, out float value))
            throw new FormatException($"'{mark}' isn't one of {string.Join(", ", decibels.Keys)}");
        marks.Add((beat, value));
    }

    /// <summary>Returns the volume at the given beat, in decibels.</summary>
    public float GetDecibels(float beat)
    {
        int i = marks.FindLastIndex(m => m.Beat <= beat + .001f);
        if (i < 0) return marks.Count > 0 ? marks[0].Decibels : -2;
        if (i == marks.Count - 1) return marks[i].Decibels;

        var (a, b) = (marks[i], marks[i + 1]);
        return a.Decibels + (b.Decibels - a.Decibels) * (beat - a.Beat) / (b.Beat - a.Beat);
    }
}
