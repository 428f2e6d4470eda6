using System.Globalization;
using System.Text.RegularExpressions;

namespace Kelthorn.Tools.SoundLab;

/// <summary>A log entry about a sound that was played or a tune that was faded out.</summary>
/// <param name="Name">Name of the effect or tune.</param>
/// <param name="Version">Number of the effect's version, starting at 1.</param>
/// <param name="Fades">Whether a tune was faded out. Otherwise, a sound was played.</param>
/// <param name="Time">Time of the event in the game's sound output, in seconds. A tune that follows another one starts later.</param>
/// <param name="Gain">Volume from 0 to 1. Distant sounds are quieter.</param>
/// <param name="Former">Name of the tune that has to finish before this one starts, or an empty string.</param>
internal sealed partial record LogLine(string Name, int Version, bool Fades, float Time, float Gain, string Former)
{
    /// <summary>Reads all entries about sounds from a log file.</summary>
    public static IEnumerable<LogLine> Read(string file) =>
        from line in File.ReadLines(file)
        let found = Form().Match(line)
        where found.Success
        select new LogLine(
            found.Groups[1].Value,
            int.Parse(found.Groups[2].Value),
            found.Groups[3].Value == "fades from",
            Number(found, 4),
            Number(found, 5),
            found.Groups[6].Value);

    /// <summary>Returns the number in a group of the match, or 0 if the group is missing.</summary>
    private static float Number(Match found, int group) =>
        found.Groups[group].Success ? float.Parse(found.Groups[group].Value, CultureInfo.InvariantCulture) : 0;

    [GeneratedRegex(@"# Sound (\S+) (\d+) (at|fades from) ([\d.]+)(?:, gain ([\d.]+))?(?:, after (\S+) \d+)?$")]
    private static partial Regex Form();
}
