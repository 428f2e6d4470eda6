using System.Globalization;

namespace Kelthorn.Tools.Online;

/// <summary>Message traffic of a recorded duel between two clients: the time, sender and size of each message.</summary>
internal sealed class DuelRecording
{
    private DuelRecording(RecordedMessage[] lines) => Messages = lines;

    /// <summary>All messages, in chronological order.</summary>
    public IReadOnlyList<RecordedMessage> Messages { get; }

    public TimeSpan Duration => Messages[^1].Time;

    /// <summary>Loads the recording bundled with this tool.</summary>
    public static DuelRecording Read()
    {
        string file = Path.Combine(AppContext.BaseDirectory, "Playback", "duel.csv");
        return new([.. File.ReadLines(file)
            .Skip(1)
            .Select(static line => line.Split(','))
            .Select(static line => new RecordedMessage(TimeSpan.FromMilliseconds(ParseInt(line[0])), ParseInt(line[1]), ParseInt(line[2])))]);
    }

    private static int ParseInt(string text) => int.Parse(text, CultureInfo.InvariantCulture);

    /// <summary>A message in the recorded duel.</summary>
    /// <param name="Time">Time at which the message was sent, measured from the start of the recording.</param>
    /// <param name="Side">Index of the client that sent the message, 0 or 1.</param>
    /// <param name="Bytes">Size of the message, in bytes.</param>
    internal readonly record struct RecordedMessage(TimeSpan Time, int Side, int Bytes);
}
