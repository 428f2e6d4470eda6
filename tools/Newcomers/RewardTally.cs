using System.Globalization;

namespace Kelthorn.Tools.Newcomers;

/// <summary>
/// Adds up the tutorial rewards that a simulated player receives across all sessions, to check that each is given exactly once. Rewards
/// don't count if the game was killed before it could save them.
/// </summary>
internal sealed class RewardTally
{
    /// <summary>Index of the gift in <see cref="TutorialRewards.Names"/>.</summary>
    private const int GiftIndex = 2;

    /// <summary>Tutorial steps during which each reward was received, in the order of <see cref="TutorialRewards.Names"/>.</summary>
    private readonly List<int>[] receivedInSteps = [.. TutorialRewards.Names.Select(static _ => new List<int>())];

    /// <summary>Parses a line of the game's output and returns any problems that it reveals.</summary>
    public IEnumerable<string> Read(string line)
    {
        if (line.StartsWith(TutorialRewards.ReceivedPrefix, StringComparison.Ordinal) && ParseNumbers(line) is [var reward, var currentStep])
            receivedInSteps[reward].Add(currentStep);
        if (!line.StartsWith(TutorialRewards.OwnedPrefix, StringComparison.Ordinal)) return [];
        int[] found = ParseNumbers(line);
        int savedStep = found[0], victories = found[^1];
        List<string> problems = [];

        for (int i = 0; i < receivedInSteps.Length; i++)
        {
            // The gift comes with the first victory, regardless of the tutorial step.
            int lost = receivedInSteps[i].RemoveAll(step => i == GiftIndex ? victories == 0 : step > savedStep);
            bool isOwned = found[1 + i] > 0;

            // The game can give a reward during startup, before it reports anything.
            if (isOwned && receivedInSteps[i].Count == 0 && lost == 0) receivedInSteps[i].Add(savedStep);
            if (lost > 0 && isOwned)
                problems.Add($"the {TutorialRewards.Names[i]} was saved without the step that gives it");
        }
        return problems;
    }

    /// <summary>Returns a message for each reward that wasn't given exactly once.</summary>
    public IEnumerable<string> GetProblems() => receivedInSteps
        .Select(static (times, i) => (times.Count, Name: TutorialRewards.Names[i]))
        .Where(static reward => reward.Count != 1)
        .Select(static reward => $"received the tutorial's {reward.Name} {reward.Count} times");

    private static int[] ParseNumbers(string line) => [.. line.Split(' ').Skip(1).Select(static part => int.Parse(part, CultureInfo.InvariantCulture))];
}
