using System.Globalization;
using System.Text.RegularExpressions;

namespace Kelthorn.Tools.SoundLab;

/// <summary>Log entry for a sound that was played or a tune that was faded out.</summary>
/// <param name="Name">Name of the effect or tune.</param>
/// <param name="Version">Version number of the sound, starting at 1.</param>
/// <param name="IsFadeOut">True if a tune was faded out, false if a sound was played.</param>
/// <param name="Time">
/// Time of the event in the game's sound output, in seconds. A tune with a <paramref name="PreviousTune"/> starts later.
/// </param>
/// <param name="Gain">Volume from 0 to 1. Distant sounds are quieter.</param>
/// <param name="PreviousTune">Name of the tune that has to finish before this one starts, or an empty string.</param>
internal sealed partial record SoundLogEntry(string Name, int Version, bool IsFadeOut, float Time, float Gain, string PreviousTune)
{
    /// <summary>Reads all sound entries from a game log file.</summary>
    public static IEnumerable<SoundLogEntry> Read(string file) =>
        from line in File.ReadLines(file)
        let match = GetPattern().Match(line)
        where match.Success
        select new SoundLogEntry(
            match.Groups[1].Value,
            int.Parse(match.Groups[2].Value),
            match.Groups[3].Value == "fades from",
            ParseNumber(match, 4),
            ParseNumber(match, 5),
            match.Groups[6].Value);

    /// <summary>Returns the number in a group of the match, or 0 if the group is missing.</summary>
    private static float ParseNumber(Match match, int group) =>
        match.Groups[group].Success ? float.Parse(match.Groups[group].Value, CultureInfo.InvariantCulture) : 0;

    [GeneratedRegex(@"# Sound (\S+) (\d+) (at|fades from) ([\d.]+)(?:, gain ([\d.]+))?(?:, after (\S+) \d+)?$")]
    private static partial Regex GetPattern();
}
