using System.Globalization;
using System.Text.RegularExpressions;

namespace Kelthorn.Tools.SoundLab;

/// <summary>What the game's log says of a sound that was asked for, or of music that fades.</summary>
/// <param name="Time">Second of the game's sound at which it was due, or fades; for what follows other music, when it was asked for.</param>
/// <param name="Gain">0 to 1; what is far away is quiet.</param>
/// <param name="Former">Music on whose last beat it begins, if there is some.</param>
internal sealed partial record LogLine(string Name, int Version, bool Fades, float Time, float Gain, string Former)
{
    public static IEnumerable<LogLine> Read(string file) =>
        from line in File.ReadLines(file)
        let found = Form().Match(line)
        where found.Success
        select new LogLine(found.Groups[1].Value, int.Parse(found.Groups[2].Value), found.Groups[3].Value == "fades from", Number(found, 4), Number(found, 5), found.Groups[6].Value);

    private static float Number(Match found, int group) => found.Groups[group].Success ? float.Parse(found.Groups[group].Value, CultureInfo.InvariantCulture) : 0;

    [GeneratedRegex(@"# Sound (\S+) (\d+) (at|fades from) ([\d.]+)(?:, gain ([\d.]+))?(?:, after (\S+) \d+)?$")]
    private static partial Regex Form();
}
