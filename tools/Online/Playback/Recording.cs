using System.Globalization;

namespace Kelthorn.Tools.Online;

/// <summary>What two games have said in a duel: when, which of them, and how many bytes.</summary>
internal sealed class Recording
{
    private Recording(Line[] lines) => Lines = lines;

    /// <summary>By time.</summary>
    public IReadOnlyList<Line> Lines { get; }

    public TimeSpan Length => Lines[^1].Time;

    public static Recording Read()
    {
        string file = Path.Combine(AppContext.BaseDirectory, "Playback", "duel.csv");
        return new([.. File.ReadLines(file).Skip(1).Select(static line => line.Split(',')).Select(static line =>
            new Line(TimeSpan.FromMilliseconds(Number(line[0])), Number(line[1]), Number(line[2])))]);
    }

    private static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);

    /// <param name="Side">0 or 1.</param>
    internal readonly record struct Line(TimeSpan Time, int Side, int Bytes);
}
