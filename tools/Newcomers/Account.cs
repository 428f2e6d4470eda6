using System.Globalization;

namespace Kelthorn.Tools.Newcomers;

/// <summary>
/// Adds up the tutorial rewards that a newcomer has received in all their games. Each reward must be given exactly once. Rewards don't
/// count if the game was killed before it could save them.
/// </summary>
internal sealed class Account
{
    /// <summary>Index of the gift in <see cref="Gains.Names"/>.</summary>
    private const int Parcel = 2;

    /// <summary>For each reward in <see cref="Gains.Names"/>, the tutorial steps in which the newcomer has received it.</summary>
    private readonly List<int>[] got = [.. Gains.Names.Select(static _ => new List<int>())];

    /// <summary>Reads a line of a game's output. Returns any problems that it reveals.</summary>
    public IEnumerable<string> Read(string line)
    {
        if (line.StartsWith(Gains.Gets, StringComparison.Ordinal) && Numbers(line) is [var reward, var currentStep]) got[reward].Add(currentStep);
        if (!line.StartsWith(Gains.Has, StringComparison.Ordinal)) return [];
        int[] found = Numbers(line);
        int savedStep = found[0], victories = found[^1];
        List<string> problems = [];

        for (int i = 0; i < got.Length; i++)
        {
            // The gift comes with the first victory, regardless of the tutorial step.
            int lost = got[i].RemoveAll(step => i == Parcel ? victories == 0 : step > savedStep);
            bool isOwned = found[1 + i] > 0;

            // The game can give a reward while it starts, before it reports anything.
            if (isOwned && got[i].Count == 0 && lost == 0) got[i].Add(savedStep);
            if (lost > 0 && isOwned) problems.Add($"the {Gains.Names[i]} was saved without the step that gives it");
        }
        return problems;
    }

    /// <summary>Returns a message for each reward that wasn't given exactly once.</summary>
    public IEnumerable<string> GetProblems() => got
        .Select(static (times, i) => (times.Count, Name: Gains.Names[i]))
        .Where(static reward => reward.Count != 1)
        .Select(static reward => $"received the tutorial's {reward.Name} {reward.Count} times");

    private static int[] Numbers(string line) => [.. line.Split(' ').Skip(1).Select(static part => int.Parse(part, CultureInfo.InvariantCulture))];
}
