namespace Kelthorn.Tools.Duels;

/// <summary>An experiment that simulates many battles to answer a question about the game's balance.</summary>
internal interface ITrial
{
    /// <summary>Returns the seeds of all battles in a series.</summary>
    /// <param name="first">First seed of the series.</param>
    /// <param name="battles">Number of battles from the command line. Some trials play this many for each combination they test.</param>
    IEnumerable<int> GetSeeds(int first, int battles);

    /// <summary>
    /// Chooses the archers and the level for the battle with the given seed. Use a <see cref="RoundRobin"/> for the properties that the
    /// trial compares, so that each value is tested equally often. Use random numbers for the rest.
    /// </summary>
    Encounter CreateEncounter(int seed);

    /// <summary>Called when a battle begins. Implement this to observe the battle while it is running.</summary>
    /// <param name="problems">List to which problems can be added at any time during the battle.</param>
    void OnBattleBegin(ICollection<string> problems) { }

    /// <summary>Prints the results of all battles in the series.</summary>
    void Print(IReadOnlyList<SimulationResult> battles, TextWriter output);
}
