using System.Globalization;

namespace Kelthorn.Tools.Newcomers;

/// <summary>What a newcomer has got in all his games. What was lost because a game was killed before it was saved doesn't count.</summary>
internal sealed class Account
{
    private const int Parcel = 2;

    /// <summary>For each thing the step after which it was got, once for each time.</summary>
    private readonly List<int>[] got = [.. Gains.Names.Select(static _ => new List<int>())];

    /// <returns>What is wrong with what a game has found.</returns>
    public IEnumerable<string> Read(string line)
    {
        if (line.StartsWith(Gains.Gets, StringComparison.Ordinal) && Numbers(line) is [var thing, var after]) got[thing].Add(after);
        if (!line.StartsWith(Gains.Has, StringComparison.Ordinal)) return [];
        int[] found = Numbers(line);
        List<string> wrong = [];
        for (int i = 0; i < got.Length; i++)
        {
            int lost = got[i].RemoveAll(step => i == Parcel ? found[^1] == 0 : step > found[0]);        // the first victory brings the parcel, whatever the step
            if (found[1 + i] > 0 && got[i].Count == 0 && lost == 0) got[i].Add(found[0]);          // while the game started
            if (lost > 0 && found[1 + i] > 0) wrong.Add($"the {Gains.Names[i]} was saved without the step that gives it");
        }
        return wrong;
    }

    public IEnumerable<string> GetProblems() =>
        got.Select(static (times, i) => (times.Count, Name: Gains.Names[i])).Where(static it => it.Count != 1).Select(static it => $"got the first {it.Name} {it.Count} times");

    private static int[] Numbers(string line) => [.. line.Split(' ').Skip(1).Select(static part => int.Parse(part, CultureInfo.InvariantCulture))];
}
