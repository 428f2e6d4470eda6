using System.Collections.Concurrent;

namespace Kelthorn.Tools.Online;

/// <summary>
/// Collects what only one of the two players noticed in each duel, and finds out whether that is a problem. Chance decides a few things,
/// such as whether lightning strikes at the very edge of its range. So a duel with a difference is repeated. If both players notice the same
/// thing then, the difference was a coincidence.
/// </summary>
internal sealed class DifferenceCheck
{
    /// <summary>Maximum number of times to repeat a duel.</summary>
    private const int MaxRepeats = 3;

    private readonly ConcurrentBag<Difference> differences = [];

    /// <summary>Names of everything that both players have noticed in at least one duel.</summary>
    private readonly ConcurrentDictionary<string, bool> shared = [];

    /// <summary>All problems with the seeds of their duels. Read this after the last duel.</summary>
    public IEnumerable<(int Seed, string Text)> Problems => Select(isProblem: true);

    /// <summary>All differences that aren't problems, with the seeds of their duels. Read this after the last duel.</summary>
    public IEnumerable<(int Seed, string Text)> Coincidences => Select(isProblem: false);

    /// <summary>Compares what both players noticed in a duel. Returns true if there may be a problem.</summary>
    /// <param name="seed">Seed of the duel.</param>
    /// <param name="results">The duel's results from both clients.</param>
    /// <param name="repeat">
    /// Plays the duel again. Receives the number of the repetition, starting at 1. Pass null to treat all differences as problems.
    /// </param>
    public async Task<bool> Add(int seed, DuelResult[] results, Func<int, Task<DuelResult[]>>? repeat)
    {
        var (found, _) = Compare(seed, results);
        for (int number = 1; number <= MaxRepeats && repeat is not null && HasProblem(); number++)
        {
            var (foundAgain, sharedNames) = Compare(seed, await repeat(number));
            foreach (var difference in found)
            {
                difference.HasRecurred |= foundAgain.Exists(again => again.Name == difference.Name);
                difference.IsCoincidence |= sharedNames.Contains(difference.Name);
            }
        }
        foreach (var difference in found) differences.Add(difference);
        return HasProblem();

        bool HasProblem() => found.Exists(static difference => !difference.IsCoincidence);
    }

    /// <summary>Returns everything that only one player noticed, and the names of what both of them noticed in the same way.</summary>
    private (List<Difference> Found, HashSet<string> SharedNames) Compare(int seed, DuelResult[] results)
    {
        var found = new List<Difference>();
        for (int player = 0; player < 2; player++)
            foreach (var sight in SightComparison.FindMissing(results[player].Sights, results[1 - player].Sights))
                found.Add(new(seed, sight.What, $"only the {(player == 0 ? "first" : "second")} player noticed {sight}"));

        var sharedNames = GetNames(0).Intersect(GetNames(1)).Except(found.Select(static difference => difference.Name)).ToHashSet();
        foreach (string name in sharedNames) shared[name] = true;
        return (found, sharedNames);

        IEnumerable<string> GetNames(int player) => results[player].Sights.Select(static sight => sight.What);
    }

    private IEnumerable<(int Seed, string Text)> Select(bool isProblem) =>
        differences.Where(difference => IsProblem(difference) == isProblem).Select(static difference => (difference.Seed, difference.Text));

    /// <summary>
    /// Whether a difference is a problem. If it concerns something that never happened again when the duel was repeated, the other duels
    /// decide.
    /// </summary>
    private bool IsProblem(Difference difference) => !difference.IsCoincidence && (difference.HasRecurred || !shared.ContainsKey(difference.Name));

    /// <summary>Something that only one player noticed.</summary>
    /// <param name="Seed">Seed of the duel.</param>
    /// <param name="Name">Name of the object or sound.</param>
    /// <param name="Text">Description for the output.</param>
    private sealed record Difference(int Seed, string Name, string Text)
    {
        /// <summary>Whether only one player noticed this when the duel was repeated, too.</summary>
        public bool HasRecurred { get; set; }

        /// <summary>Whether both players noticed this when the duel was repeated.</summary>
        public bool IsCoincidence { get; set; }
    }
}
