using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Tools.SoundLab;

/// <summary>Lays a recording of the running game beside its log: was each sound there when it was due, was each tune heard to its end, and were there holes?</summary>
/// <param name="make">A sound or tune by name and version, and after how many frames it ends or goes round; 0 for an effect that is heard once.</param>
internal sealed class Heard(Recorded recording, Func<LogLine, (Stereo Sound, int End, bool Loops)> make)
{
    private const float Certain = 7, Late = .05f;
    private const float FarAway = .15f;                     // a gain below which others may hide it
    private const int Piece = Synth.Rate / 3, Second = Synth.Rate, Moment = Synth.Rate / 20;
    private const int Before = Recorded.Range / 4;          // a sound is sought so much sooner than it is expected
    private const int Patience = 3;                         // pieces of a tune that others may hide

    private readonly List<int> shifts = [];                 // of the sounds found so far: the recording began at another time, and holes delay all that follows
    private readonly Dictionary<string, int> ends = [];     // last beats of tunes that were heard to it

    private int Shift => shifts.TakeLast(9).Order().ElementAt(Math.Min(shifts.Count, 9) / 2);

    /// <returns>Whether all is well.</returns>
    public bool Compare(IReadOnlyList<LogLine> asked)
    {
        shifts.Add(FindStart(asked));
        int faults = asked.Count(line => !IsWell(line));
        var holes = recording.FindHoles().Select(hole => (Time: hole.Time - (float)shifts[0] / Second, hole.Seconds)).ToList();
        foreach (var (time, seconds) in holes) Console.WriteLine($"{time,8:0.00}  a hole of {seconds * 1000:0} ms");
        Console.WriteLine($"{asked.Count} sounds, {faults} of them not as they should be; {holes.Count} holes, together {holes.Sum(static hole => hole.Seconds):0.00} s");
        return faults == 0 && holes.Count == 0;
    }

    /// <summary>By the first music.</summary>
    private int FindStart(IReadOnlyList<LogLine> asked)
    {
        var first = asked.First(line => make(line).End > 0);
        int due = Due(first);
        float[] piece = Cut(make(first).Sound, 0);
        var places = Enumerable.Range(0, (due + 60 * Second) / Recorded.Range).AsParallel().Select(i => recording.Find(piece, i * Recorded.Range));
        return places.MaxBy(static place => place.Clear).Frame - due;
    }

    private bool IsWell(LogLine line)
    {
        var (sound, end, loops) = make(line);
        if (end == 0 && loops || line.Gain < FarAway) return true;      // such loops begin softly
        if (line.Former != "" && !ends.ContainsKey(line.Former)) return Tell(line, "isn't due, as the tune before it doesn't end", true);
        int due = line.Former == "" ? Due(line) + Shift : ends[line.Former], onset = FindOnset(sound);
        var (frame, clear) = recording.Find(Cut(sound, onset), due + onset - Before);
        if (clear < Certain) return due + Piece > recording.Length || Tell(line, "isn't heard", false);
        int start = frame - onset;
        float late = (start - due) / (float)Second;
        if (line.Former == "") shifts.Add(start - Due(line));
        bool isInTime = Math.Abs(late) <= Late;
        if (end == 0) return isInTime || Tell(line, $"{late * 1000:0} ms late", false);
        var (how, isWell) = Follow(line.Name, sound, start, end, loops);
        return Tell(line, $"{late * 1000:0} ms late, {how}", isInTime && isWell);
    }

    private (string How, bool IsWell) Follow(string name, Stereo sound, int start, int end, bool loops)
    {
        int last = 0, at = 0;
        for (int missed = 0; missed < Patience; at += Second)
        {
            if (start + at + Piece > recording.Length) return ("is heard until the recording ends", true);
            if (!loops && at + Piece > end)
            {
                ends[name] = start + end;
                return ("is heard to its last beat", true);
            }
            var (frame, clear) = recording.Find(Cut(sound, at % end), start + at - Before);
            if (clear < Certain) missed++;
            else (missed, last, start) = (0, at, frame - at);
        }
        // how it goes, moment by moment
        var levels = Enumerable.Range(0, Patience * Second / Moment).Select(i => last + i * Moment).Select(i => recording.Measure(Cut(sound, i % end, Moment), start + i)).ToList();
        float full = levels.Take(4).Order().ElementAt(2);
        int silent = levels.FindLastIndex(level => level > full / 5) + 1, falling = levels.FindLastIndex(level => level > full * .7f) + 1;
        string after = $"after {(last + silent * Moment) / (float)Second:0.0} s";
        return silent - falling > 1 ? ($"fades {after}", true) : ($"BREAKS OFF {after}", false);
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
