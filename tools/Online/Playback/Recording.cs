using System.Globalization;

namespace Kelthorn.Tools.Online;

/// <summary>A recorded duel between two games. Contains the time, the sender and the size of each message.</summary>
internal sealed class Recording
{
    private Recording(Line[] lines) => Lines = lines;

    /// <summary>All messages, in chronological order.</summary>
    public IReadOnlyList<Line> Lines { get; }

    public TimeSpan Length => Lines[^1].Time;

    /// <summary>Reads the recording that comes with this tool.</summary>
    public static Recording Read()
    {
        string file = Path.Combine(AppContext.BaseDirectory, "Playback", "duel.csv");
        return new([.. File.ReadLines(file)
            .Skip(1)
            .Select(static line => line.Split(','))
            .Select(static line => new Line(TimeSpan.FromMilliseconds(Number(line[0])), Number(line[1]), Number(line[2])))]);
    }

    private static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);

    /// <summary>A message in the recorded duel.</summary>
    /// <param name="Time">When the message was sent, from the beginning of the recording.</param>
    /// <param name="Side">Which of the two games sent the message, 0 or 1.</param>
    /// <param name="Bytes">Size of the message.</param>
    internal readonly record struct Line(TimeSpan Time, int Side, int Bytes);
}
