using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Tools.SoundLab;

/// <summary>
/// Compares a recording of the running game with the game's log. Prints which sounds are missing or late, how each tune ends, and where the
/// recording has gaps.
/// </summary>
/// <param name="recording">The recording to check.</param>
/// <param name="make">
/// Returns the expected sound for a log entry, and whether it loops. End is the last beat of a tune, in audio frames, or 0 for an effect.
/// </param>
internal sealed class Heard(Recorded recording, Func<LogLine, (Stereo Sound, int End, bool Loops)> make)
{
    /// <summary>Number of audio frames in a second.</summary>
    private const int Second = Synth.Rate;

    /// <summary>Length of the sections that are compared, in audio frames.</summary>
    private const int Piece = Synth.Rate / 3;

    /// <summary>Minimum clarity at which an effect counts as found. See <see cref="Recorded.Find"/>.</summary>
    private const float Certain = 14;

    /// <summary>Maximum delay of a sound that still counts as on time, in seconds.</summary>
    private const float Late = .05f;

    /// <summary>
    /// Minimum volume at which a tune counts as heard. 1 is its original volume. The mixer turns music down while other sounds play.
    /// </summary>
    private const float Present = .35f;

    /// <summary>Minimum volume at which a tune counts as found again after a gap. 1 is its original volume.</summary>
    private const float Full = .7f;

    /// <summary>Minimum gain of the sounds to check. Other sounds may drown out quieter ones.</summary>
    private const float FarAway = .15f;

    /// <summary>Maximum difference between the delays of a sound's sections, in audio frames.</summary>
    private const int Exact = Second / 500;

    /// <summary>How long before the expected start to begin searching for a sound, in audio frames.</summary>
    private const int Before = Recorded.Range / 4;

    /// <summary>How long before the game the recording may have started, in audio frames.</summary>
    private const int LongestStart = 60 * Second;

    /// <summary>Maximum delay of a tune, in audio frames. After this time, the tune counts as missing.</summary>
    private const int MostLate = 5 * Second;

    /// <summary>Number of recently found effects that determine the current offset between log and recording.</summary>
    private const int Remembered = 9;

    /// <summary>Number of sections in a row in which a tune may be inaudible, for example during a reward sound.</summary>
    private const int Patience = 15;

    /// <summary>
    /// Offsets between log and recording, in audio frames, one for each effect found so far. Gaps that weren't detected change the offset.
    /// </summary>
    private readonly List<int> shifts = [];

    /// <summary>
    /// Position of each tune's last beat in the recording, in audio frames. Only contains tunes that were heard until their end.
    /// </summary>
    private readonly Dictionary<string, int> ends = [];

    private LogLine[] fades = [];

    /// <summary>Current offset between log and recording, in audio frames. The median of the latest offsets.</summary>
    private int Shift => shifts.TakeLast(Remembered).Order().ElementAt(Remembered / 2);

    /// <summary>
    /// Checks all sounds in the log and prints the results. Returns whether all sounds are correct and the recording has no gaps.
    /// </summary>
    public bool Compare(IReadOnlyList<LogLine> log)
    {
        fades = [.. log.Where(static line => line.Fades)];
        LogLine[] asked = [.. log.Except(fades)];
        if (FindStart(asked) is not { } start)
        {
            Console.WriteLine("The recording can't be aligned with the log, because the log has no loud effects that play once.");
            return false;
        }

        shifts.AddRange(Enumerable.Repeat(start, Remembered));
        int faults = asked.Count(line => !IsWell(line));

        foreach (var (at, length) in recording.Holes)
            Console.WriteLine($"{(at - shifts[0]) / (float)Second,8:0.00}  a gap of {length * 1000 / Second} ms");
        float silence = recording.Holes.Sum(static hole => hole.Length) / (float)Second;
        Console.WriteLine($"{asked.Length} sounds, {faults} with problems; gaps: {recording.Holes.Count}, {silence:0.00} s in total");
        return faults == 0 && recording.Holes.Count == 0;
    }

    /// <summary>
    /// Returns the initial offset between log and recording, in audio frames, or null if the log has no suitable effects. Searches for
    /// several effects, because a single one could be mistaken for a similar sound.
    /// </summary>
    private int? FindStart(IReadOnlyList<LogLine> asked)
    {
        var first = asked
            .Where(line => line.Gain > .5f && make(line) is { End: 0, Loops: false })
            .Take(12)
            .Select(line => (Due: Due(line), Piece: Cut(make(line).Sound, 0)))
            .ToList();
        var found = first.Select(effect =>
        {
            int sections = (effect.Due + LongestStart) / Recorded.Range;
            var places = Enumerable.Range(0, sections).AsParallel().Select(i => recording.Find(effect.Piece, i * Recorded.Range));
            return places.MaxBy(static place => place.Clarity).Frame - effect.Due;
        }).ToList();
        // Take the offset on which most effects agree.
        return found.Count == 0 ? null : found.MaxBy(shift => found.Count(other => Math.Abs(other - shift) < Before));
    }

    /// <summary>Checks whether a sound is present and on time. Prints the results of tunes, and of effects with problems.</summary>
    private bool IsWell(LogLine line)
    {
        var (sound, end, loops) = make(line);
        bool isLoopingEffect = end == 0 && loops;           // starts too softly to be found
        if (isLoopingEffect || line.Gain < FarAway) return true;
        if (line.Former != "" && !ends.ContainsKey(line.Former))
            return Tell(line, "isn't due, because the tune before it hasn't ended", isWell: true);

        int due = line.Former == "" ? Due(line) + Shift : ends[line.Former];
        int onset = FindOnset(sound);
        if (end > 0) return IsTuneWell(line, sound, due, end, loops);

        // First search only around the expected start, because the same sound may be played again soon.
        float[] piece = Cut(sound, onset, Recorded.Range);
        var (frame, clarity) = recording.Find(piece, due + onset - (int)(Late * Second), (int)(2 * Late * Second));
        if (clarity < Certain) (frame, clarity) = recording.Find(piece, due + onset - Before);
        if (clarity < Certain)
        {
            if (HasParts(sound, onset, due)) return true;
            return due + Piece > recording.Length || Tell(line, "isn't heard", isWell: false);
        }

        shifts.Add(frame - onset - Due(line));
        float late = (frame - onset - due) / (float)Second;
        return Math.Abs(late) <= Late || Tell(line, $"{late * 1000:0} ms late", isWell: false);
    }

    /// <summary>
    /// Whether the sections of an effect are found one after another, all with the same delay. This detects effects that other sounds
    /// partly drown out.
    /// </summary>
    private bool HasParts(Stereo sound, int onset, int due)
    {
        const int around = (int)(Late * Second);
        const int parts = 3;
        if (sound.Length < onset + parts * Piece) return false;

        int[] late =
        [
            .. Enumerable.Range(0, parts)
                .Select(i => onset + i * Piece)
                .Select(at => recording.Find(Cut(sound, at), due + at - around, 2 * around).Frame - at - due),
        ];
        return late.Max() - late.Min() < Exact;
    }

    /// <summary>
    /// Checks whether a tune is present, on time and ends correctly, and prints the result. Tunes repeat their notes, so a match only
    /// counts if it is also loud enough.
    /// </summary>
    private bool IsTuneWell(LogLine line, Stereo sound, int due, int end, bool loops)
    {
        float[] piece = Cut(sound, 0, Recorded.Range);
        for (int from = due - Before; from < due + MostLate; from += Recorded.Range)
        {
            int start = recording.Find(piece, from).Frame;
            if (recording.Measure(piece, start) < Present) continue;

            float late = (start - due) / (float)Second;
            var (how, isWell) = Follow(line.Name, sound, start, end, loops);
            return Tell(line, $"{late * 1000:0} ms late, {how}", Math.Abs(late) <= Late && isWell);
        }
        return Tell(line, "isn't heard", due + MostLate > recording.Length);
    }

    /// <summary>Follows a tune through the recording. Returns how the tune ends, and whether this is correct.</summary>
    /// <param name="name">Name of the tune.</param>
    /// <param name="sound">The expected sound.</param>
    /// <param name="start">Starting position of the tune in the recording, in audio frames.</param>
    /// <param name="end">Last beat of the tune, in audio frames from its start.</param>
    /// <param name="loops">Whether the tune starts again after its last beat.</param>
    private (string How, bool IsWell) Follow(string name, Stereo sound, int start, int end, bool loops)
    {
        ends.Remove(name);
        int fade = fades
            .Where(line => line.Name == name)
            .Select(line => Due(line) + Shift - start)
            .FirstOrDefault(static at => at > 0, int.MaxValue);
        int last = 0;

        for (int at = 0, missed = 0; missed < Patience; at += Piece)
        {
            if (at > fade) return ($"fades after {fade / (float)Second:0.0} s", true);
            if (start + at + Piece > recording.Length) return ("is heard until the recording ends", true);
            if (!loops && at + Piece > end)
            {
                ends[name] = start + end;
                return ("is heard until its last beat", true);
            }

            float[] piece = Cut(sound, at % end);
            if (recording.Measure(piece, start + at) < Present)
            {
                missed++;

                // Part of the tune may be missing near a gap. Find the position at which the tune continues.
                float[] longer = Cut(sound, at % end, Recorded.Range);
                int frame = recording.Find(longer, start + at - Before).Frame;
                if (recording.Measure(longer, frame) < Full) continue;
                start = frame - at;
            }
            missed = 0;
            last = at;
        }
        return ($"BREAKS OFF after {last / (float)Second:0.0} s", false);
    }

    /// <summary>Prints the result for a sound. Returns <paramref name="isWell"/>, so that callers can return it, too.</summary>
    private static bool Tell(LogLine line, string what, bool isWell)
    {
        Console.WriteLine($"{line.Time,8:0.00}  {line.Name} {line.Version} {what}");
        return isWell;
    }

    /// <summary>Returns the time of a log entry in audio frames.</summary>
    private static int Due(LogLine line) => (int)(line.Time * Second);

    /// <summary>
    /// Returns the audio frame at which a sound reaches a tenth of its peak level. Some sounds are almost silent at first.
    /// </summary>
    private static int FindOnset(Stereo sound)
    {
        float loudest = 0;
        foreach (float x in sound.Left) loudest = Math.Max(loudest, Math.Abs(x));
        for (int i = 0; i < sound.Length; i++)
        {
            if (Math.Abs(sound.Left[i]) > loudest / 10) return i;
        }
        return 0;
    }

    /// <summary>Returns a section of a sound, mixed to mono. It is shorter than requested if the sound ends first.</summary>
    private static float[] Cut(Stereo sound, int from, int length = Piece)
    {
        var piece = new float[Math.Min(length, sound.Length - from)];
        for (int i = 0; i < piece.Length; i++) piece[i] = sound.Left[from + i] + sound.Right[from + i];
        return piece;
    }
}
