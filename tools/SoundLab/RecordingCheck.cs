using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Tools.SoundLab;

/// <summary>
/// Compares a recording of the running game with the game's log. Prints which sounds are missing or late, how each tune ends, and where the
/// recording has gaps.
/// </summary>
/// <param name="recording">The recording to check.</param>
/// <param name="getSound">
/// Returns the expected sound for a log entry, and whether it loops. End is the length of a tune up to its last beat, in audio frames, or 0
/// for an effect.
/// </param>
internal sealed class RecordingCheck(GameRecording recording, Func<SoundLogEntry, (StereoSound Sound, int End, bool Loops)> getSound)
{
    /// <summary>Audio frames per second.</summary>
    private const int FramesPerSecond = Synth.SampleRate;

    /// <summary>Length of the sections in which sounds are compared with the recording, in audio frames.</summary>
    private const int SectionLength = Synth.SampleRate / 3;

    /// <summary>Minimum clarity at which an effect counts as found. See <see cref="GameRecording.Find"/>.</summary>
    private const float MinClarity = 14;

    /// <summary>Maximum delay at which a sound still counts as on time, in seconds.</summary>
    private const float MaxDelay = .05f;

    /// <summary>
    /// Minimum volume at which a tune counts as heard. 1 is its original volume. The limit is low because the mixer turns music down while
    /// other sounds play.
    /// </summary>
    private const float MinTuneVolume = .35f;

    /// <summary>Minimum volume at which a tune counts as recovered after a gap in the recording. 1 is its original volume.</summary>
    private const float MinRecoveredVolume = .7f;

    /// <summary>Minimum gain of the sounds to check. Quieter ones are skipped, because other sounds may drown them out.</summary>
    private const float MinGain = .15f;

    /// <summary>How much the delays of an effect's sections may differ for the effect to count as found, in audio frames.</summary>
    private const int MaxDelayDifference = FramesPerSecond / 500;

    /// <summary>How long before the expected start to begin searching for a sound, in audio frames.</summary>
    private const int SearchLead = GameRecording.SearchRange / 4;

    /// <summary>How much earlier than the game the recording can start, in audio frames.</summary>
    private const int MaxRecordingLead = 60 * FramesPerSecond;

    /// <summary>Maximum delay of a tune, in audio frames. After this time, the tune counts as missing.</summary>
    private const int MaxTuneDelay = 5 * FramesPerSecond;

    /// <summary>Number of recently found effects used to calculate the current offset between log and recording.</summary>
    private const int RecentOffsets = 9;

    /// <summary>
    /// Number of consecutive sections without a match after which a tune counts as cut off. Other sounds, such as reward sounds, can drown
    /// it out for a while.
    /// </summary>
    private const int MaxMissedSections = 15;

    /// <summary>
    /// Offsets between log and recording, in audio frames, one for each effect found so far. They change after an undetected gap.
    /// </summary>
    private readonly List<int> offsets = [];

    /// <summary>
    /// Position of each tune's final beat in the recording, in audio frames. Only contains tunes that were heard until the end.
    /// </summary>
    private readonly Dictionary<string, int> lastBeats = [];

    private SoundLogEntry[] fades = [];

    /// <summary>Current offset between log and recording, in audio frames. This is the median of the most recent offsets.</summary>
    private int CurrentOffset => offsets.TakeLast(RecentOffsets).Order().ElementAt(RecentOffsets / 2);

    /// <summary>
    /// Checks all sounds in the log and prints the results. Returns whether all sounds are correct and the recording has no gaps.
    /// </summary>
    public bool Run(IReadOnlyList<SoundLogEntry> log)
    {
        fades = [.. log.Where(static line => line.IsFadeOut)];
        SoundLogEntry[] played = [.. log.Except(fades)];
        if (FindInitialOffset(played) is not { } start)
        {
            Console.WriteLine("The recording can't be aligned with the log, because the log has no loud effects that play once.");
            return false;
        }

        offsets.AddRange(Enumerable.Repeat(start, RecentOffsets));
        int faults = played.Count(line => !CheckSound(line));

        foreach (var (at, length) in recording.Gaps)
            Console.WriteLine($"{(at - offsets[0]) / (float)FramesPerSecond,8:0.00}  a gap of {length * 1000 / FramesPerSecond} ms");
        float silence = recording.Gaps.Sum(static hole => hole.Length) / (float)FramesPerSecond;
        Console.WriteLine($"{played.Length} sounds, {faults} with problems; gaps: {recording.Gaps.Count}, {silence:0.00} s in total");
        return faults == 0 && recording.Gaps.Count == 0;
    }

    /// <summary>
    /// Returns the initial offset between log and recording, in audio frames, or null if the log has no suitable effects. Searches for
    /// several effects, because a single one could be mistaken for a similar sound.
    /// </summary>
    private int? FindInitialOffset(IReadOnlyList<SoundLogEntry> played)
    {
        var first = played
            .Where(line => line.Gain > .5f && getSound(line) is { End: 0, Loops: false })
            .Take(12)
            .Select(line => (Due: GetFrame(line), Piece: GetSection(getSound(line).Sound, 0)))
            .ToList();
        var found = first.Select(effect =>
        {
            int sections = (effect.Due + MaxRecordingLead) / GameRecording.SearchRange;
            var places = Enumerable.Range(0, sections).AsParallel().Select(i => recording.Find(effect.Piece, i * GameRecording.SearchRange));
            return places.MaxBy(static place => place.Clarity).Frame - effect.Due;
        }).ToList();
        // Take the offset on which most effects agree.
        return found.Count == 0 ? null : found.MaxBy(shift => found.Count(other => Math.Abs(other - shift) < SearchLead));
    }

    /// <summary>Checks whether a sound is present and on time. Prints the results of tunes, and of effects with problems.</summary>
    private bool CheckSound(SoundLogEntry line)
    {
        var (sound, end, loops) = getSound(line);
        bool isLoopingEffect = end == 0 && loops;           // starts too softly to be found
        if (isLoopingEffect || line.Gain < MinGain) return true;
        if (line.PreviousTune != "" && !lastBeats.ContainsKey(line.PreviousTune))
            return PrintResult(line, "isn't due, because the tune before it hasn't ended", isCorrect: true);

        int due = line.PreviousTune == "" ? GetFrame(line) + CurrentOffset : lastBeats[line.PreviousTune];
        int onset = FindOnset(sound);
        if (end > 0) return CheckTune(line, sound, due, end, loops);

        // First search only around the expected start, because the same sound may be played again soon.
        float[] section = GetSection(sound, onset, GameRecording.SearchRange);
        var (frame, clarity) = recording.Find(section, due + onset - (int)(MaxDelay * FramesPerSecond), (int)(2 * MaxDelay * FramesPerSecond));
        if (clarity < MinClarity) (frame, clarity) = recording.Find(section, due + onset - SearchLead);
        if (clarity < MinClarity)
        {
            if (HasAllSections(sound, onset, due)) return true;
            return due + SectionLength > recording.Length || PrintResult(line, "isn't heard", isCorrect: false);
        }

        offsets.Add(frame - onset - GetFrame(line));
        float delay = (frame - onset - due) / (float)FramesPerSecond;
        return Math.Abs(delay) <= MaxDelay || PrintResult(line, $"{delay * 1000:0} ms late", isCorrect: false);
    }

    /// <summary>
    /// Whether several consecutive sections of an effect are found with about the same delay. This detects effects that other sounds partly
    /// drown out.
    /// </summary>
    private bool HasAllSections(StereoSound sound, int onset, int due)
    {
        const int tolerance = (int)(MaxDelay * FramesPerSecond);
        const int sectionCount = 3;
        if (sound.Length < onset + sectionCount * SectionLength) return false;

        int[] delays =
        [
            .. Enumerable.Range(0, sectionCount)
                .Select(i => onset + i * SectionLength)
                .Select(at => recording.Find(GetSection(sound, at), due + at - tolerance, 2 * tolerance).Frame - at - due),
        ];
        return delays.Max() - delays.Min() < MaxDelayDifference;
    }

    /// <summary>
    /// Checks whether a tune is present, starts on time and ends correctly, and prints the result. Tunes repeat their notes, so a match
    /// only counts if it is also loud enough.
    /// </summary>
    private bool CheckTune(SoundLogEntry line, StereoSound sound, int due, int end, bool loops)
    {
        float[] section = GetSection(sound, 0, GameRecording.SearchRange);
        for (int from = due - SearchLead; from < due + MaxTuneDelay; from += GameRecording.SearchRange)
        {
            int start = recording.Find(section, from).Frame;
            if (recording.GetVolume(section, start) < MinTuneVolume) continue;

            float delay = (start - due) / (float)FramesPerSecond;
            var (ending, isCorrect) = FollowTune(line.Name, sound, start, end, loops);
            return PrintResult(line, $"{delay * 1000:0} ms late, {ending}", Math.Abs(delay) <= MaxDelay && isCorrect);
        }
        return PrintResult(line, "isn't heard", due + MaxTuneDelay > recording.Length);
    }

    /// <summary>Follows a tune through the recording. Returns how the tune ends, and whether this is correct.</summary>
    /// <param name="name">Name of the tune.</param>
    /// <param name="sound">The expected sound.</param>
    /// <param name="start">Starting position of the tune in the recording, in audio frames.</param>
    /// <param name="end">Position of the tune's final beat, in audio frames from its start.</param>
    /// <param name="loops">Whether the tune starts again after its final beat.</param>
    private (string How, bool IsWell) FollowTune(string name, StereoSound sound, int start, int end, bool loops)
    {
        lastBeats.Remove(name);
        int fade = fades
            .Where(line => line.Name == name)
            .Select(line => GetFrame(line) + CurrentOffset - start)
            .FirstOrDefault(static at => at > 0, int.MaxValue);
        int last = 0;

        for (int at = 0, missed = 0; missed < MaxMissedSections; at += SectionLength)
        {
            if (at > fade) return ($"fades after {fade / (float)FramesPerSecond:0.0} s", true);
            if (start + at + SectionLength > recording.Length) return ("is heard until the recording ends", true);
            if (!loops && at + SectionLength > end)
            {
                lastBeats[name] = start + end;
                return ("is heard until its last beat", true);
            }

            float[] section = GetSection(sound, at % end);
            if (recording.GetVolume(section, start + at) < MinTuneVolume)
            {
                missed++;

                // Part of the tune may be missing near a gap. Find the position at which the tune continues.
                float[] longer = GetSection(sound, at % end, GameRecording.SearchRange);
                int frame = recording.Find(longer, start + at - SearchLead).Frame;
                if (recording.GetVolume(longer, frame) < MinRecoveredVolume) continue;
                start = frame - at;
            }
            missed = 0;
            last = at;
        }
        return ($"BREAKS OFF after {last / (float)FramesPerSecond:0.0} s", false);
    }

    /// <summary>
    /// Prints the result for a sound. Returns <paramref name="isCorrect"/>, so callers can print and return it in one step.
    /// </summary>
    private static bool PrintResult(SoundLogEntry line, string result, bool isCorrect)
    {
        Console.WriteLine($"{line.Time,8:0.00}  {line.Name} {line.Version} {result}");
        return isCorrect;
    }

    /// <summary>Returns the time of a log entry in audio frames.</summary>
    private static int GetFrame(SoundLogEntry line) => (int)(line.Time * FramesPerSecond);

    /// <summary>
    /// Returns the audio frame at which a sound reaches a tenth of its peak level. Some sounds are almost silent at first.
    /// </summary>
    private static int FindOnset(StereoSound sound)
    {
        float loudest = 0;
        foreach (float x in sound.Left) loudest = Math.Max(loudest, Math.Abs(x));
        for (int i = 0; i < sound.Length; i++)
        {
            if (Math.Abs(sound.Left[i]) > loudest / 10) return i;
        }
        return 0;
    }

    /// <summary>
    /// Returns a section of a sound as the sum of both channels. The section is shorter than requested if the sound ends first.
    /// </summary>
    private static float[] GetSection(StereoSound sound, int from, int length = SectionLength)
    {
        var section = new float[Math.Min(length, sound.Length - from)];
        for (int i = 0; i < section.Length; i++) section[i] = sound.Left[from + i] + sound.Right[from + i];
        return section;
    }
}
