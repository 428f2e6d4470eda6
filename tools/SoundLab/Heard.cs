using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Tools.SoundLab;

/// <summary>Lays a recording of the running game beside its log: was each sound there when it was due, was each tune heard to its end, and were there holes?</summary>
/// <param name="make">A sound or tune by name and version, and after how many frames it ends or goes round; 0 for an effect that is heard once.</param>
internal sealed class Heard(Recorded recording, Func<LogLine, (Stereo Sound, int End, bool Loops)> make)
{
    private const float Certain = 14, Late = .05f;
    private const float Present = .35f, Full = .7f;         // of a tune's loudness; others press it down
    private const float FarAway = .15f;                     // a gain below which others may hide it
    private const int Piece = Synth.Rate / 3, Second = Synth.Rate;
    private const int Exact = Second / 500;
    private const int Before = Recorded.Range / 4;          // a sound is sought so much sooner than it is expected
    private const int LongestStart = 60 * Second;           // how much sooner than the game the recording may begin
    private const int MostLate = 5 * Second;                // a tune that comes later doesn't come
    private const int Remembered = 9;
    private const int Patience = 15;                        // pieces of a tune that others may hide: it gives way to good news

    private readonly List<int> shifts = [];                 // of the effects found so far: the recording began at another time, and holes delay all that follows
    private readonly Dictionary<string, int> ends = [];     // last beats of tunes that were heard to it

    private LogLine[] fades = [];

    private int Shift => shifts.TakeLast(Remembered).Order().ElementAt(Remembered / 2);

    /// <returns>Whether all is well.</returns>
    public bool Compare(IReadOnlyList<LogLine> log)
    {
        fades = [.. log.Where(static line => line.Fades)];
        LogLine[] asked = [.. log.Except(fades)];
        if (FindStart(asked) is not { } start)
        {
            Console.WriteLine("Log and recording can't be laid side by side: only effects tell how, and none is in the log.");
            return false;
        }
        shifts.AddRange(Enumerable.Repeat(start, Remembered));
        int faults = asked.Count(line => !IsWell(line));
        foreach (var (at, length) in recording.Holes) Console.WriteLine($"{(at - shifts[0]) / (float)Second,8:0.00}  a hole of {length * 1000 / Second} ms");
        Console.WriteLine($"{asked.Length} sounds, {faults} of them not as they should be; {recording.Holes.Count} holes, together {recording.Holes.Sum(static hole => hole.Length) / (float)Second:0.00} s");
        return faults == 0 && recording.Holes.Count == 0;
    }

    /// <summary>By the first effects, wherever each stands out most: others can sound like one of them, but not like all.</summary>
    private int? FindStart(IReadOnlyList<LogLine> asked)
    {
        var first = asked.Where(line => line.Gain > .5f && make(line) is { End: 0, Loops: false }).Take(12).Select(line => (Due: Due(line), Piece: Cut(make(line).Sound, 0))).ToList();
        var found = first.Select(effect =>
        {
            var places = Enumerable.Range(0, (effect.Due + LongestStart) / Recorded.Range).AsParallel().Select(i => recording.Find(effect.Piece, i * Recorded.Range));
            return places.MaxBy(static place => place.Clear).Frame - effect.Due;
        }).ToList();
        return found.Count == 0 ? null : found.MaxBy(shift => found.Count(other => Math.Abs(other - shift) < Before));
    }

    private bool IsWell(LogLine line)
    {
        var (sound, end, loops) = make(line);
        if ((end == 0 && loops) || line.Gain < FarAway) return true;      // such loops begin softly
        if (line.Former != "" && !ends.ContainsKey(line.Former)) return Tell(line, "isn't due, as the tune before it doesn't end", true);
        int due = line.Former == "" ? Due(line) + Shift : ends[line.Former], onset = FindOnset(sound);
        if (end > 0) return IsTuneWell(line, sound, due, end, loops);
        float[] piece = Cut(sound, onset, Recorded.Range);
        var (frame, clear) = recording.Find(piece, due + onset - (int)(Late * Second), (int)(2 * Late * Second));     // the same may be heard again soon
        if (clear < Certain) (frame, clear) = recording.Find(piece, due + onset - Before);
        if (clear < Certain && HasParts(sound, onset, due)) return true;
        if (clear < Certain) return due + Piece > recording.Length || Tell(line, "isn't heard", false);
        shifts.Add(frame - onset - Due(line));
        float late = (frame - onset - due) / (float)Second;
        return Math.Abs(late) <= Late || Tell(line, $"{late * 1000:0} ms late", false);
    }

    /// <summary>Others can hide a sound that swells. Then its parts, one after the other, have to be found where they belong.</summary>
    private bool HasParts(Stereo sound, int onset, int due)
    {
        const int around = (int)(Late * Second), parts = 3;
        if (sound.Length < onset + parts * Piece) return false;
        int[] late = [.. Enumerable.Range(0, parts).Select(i => onset + i * Piece).Select(at => recording.Find(Cut(sound, at), due + at - around, 2 * around).Frame - at - due)];
        return late.Max() - late.Min() < Exact;
    }

    /// <summary>Its notes come again and again, so it is there only where it is as loud as it was made.</summary>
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

    private (string How, bool IsWell) Follow(string name, Stereo sound, int start, int end, bool loops)
    {
        ends.Remove(name);
        int last = 0, fade = fades.Where(fade => fade.Name == name).Select(fade => Due(fade) + Shift - start).FirstOrDefault(static at => at > 0, int.MaxValue);
        for (int at = 0, missed = 0; missed < Patience; at += Piece)
        {
            if (at > fade) return ($"fades after {fade / (float)Second:0.0} s", true);
            if (start + at + Piece > recording.Length) return ("is heard until the recording ends", true);
            if (!loops && at + Piece > end)
            {
                ends[name] = start + end;
                return ("is heard to its last beat", true);
            }
            float[] piece = Cut(sound, at % end);
            if (recording.Measure(piece, start + at) < Present)
            {
                missed++;
                float[] longer = Cut(sound, at % end, Recorded.Range);
                int frame = recording.Find(longer, start + at - Before).Frame;           // near a hole something may be missing
                if (recording.Measure(longer, frame) < Full) continue;
                start = frame - at;
            }
            (missed, last) = (0, at);
        }
        return ($"BREAKS OFF after {last / (float)Second:0.0} s", false);
    }

    private static bool Tell(LogLine line, string what, bool isWell)
    {
        Console.WriteLine($"{line.Time,8:0.00}  {line.Name} {line.Version} {what}");
        return isWell;
    }

    private static int Due(LogLine line) => (int)(line.Time * Second);

    /// <summary>Some begin with hardly anything.</summary>
    private static int FindOnset(Stereo sound)
    {
        float loudest = 0;
        foreach (float x in sound.Left) loudest = Math.Max(loudest, Math.Abs(x));
        for (int i = 0; i < sound.Length; i++)
            if (Math.Abs(sound.Left[i]) > loudest / 10) return i;
        return 0;
    }

    private static float[] Cut(Stereo sound, int from, int length = Piece)
    {
        var piece = new float[Math.Min(length, sound.Length - from)];
        for (int i = 0; i < piece.Length; i++) piece[i] = sound.Left[from + i] + sound.Right[from + i];
        return piece;
    }
}
