using System.Globalization;
using System.Text.RegularExpressions;

namespace Kelthorn.Tools.SoundLab;

/// <summary>What the game's log says of a sound that was asked for.</summary>
/// <param name="Time">Second of the game's sound at which it was due; for what follows other music, when it was asked for.</param>
/// <param name="Gain">0 to 1; what is far away is quiet.</param>
/// <param name="Former">Music on whose last beat it begins, if there is some.</param>
internal sealed partial record LogLine(string Name, int Version, float Time, float Gain, string Former)
{
    public static IEnumerable<LogLine> Read(string file) =>
        from line in File.ReadLines(file)
        let found = Form().Match(line)
        where found.Success
        select new LogLine(found.Groups[1].Value, int.Parse(found.Groups[2].Value), Number(found, 3), Number(found, 4), found.Groups[5].Value);

    private static float Number(Match found, int group) => float.Parse(found.Groups[group].Value, CultureInfo.InvariantCulture);

    [GeneratedRegex(@"# Sound (\S+) (\d+) at ([\d.]+), gain ([\d.]+)(?:, after (\S+) \d+)?$")]
    private static partial Regex Form();
}
