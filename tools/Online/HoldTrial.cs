namespace Kelthorn.Tools.Online;

/// <summary>Keeps duels running on your own servers while you update, kill or unplug them.</summary>
internal static class HoldTrial
{
    /// <summary>Runs duels until you press Enter. Returns true if none of them was lost.</summary>
    /// <param name="duels">Number of duels to run at the same time.</param>
    /// <param name="address">Address of your servers.</param>
    public static async Task<bool> Run(int duels, Uri address)
    {
        await using var crowd = new Crowd(address);
        await crowd.GrowTo(duels);
        Console.WriteLine($"{duels} duels are running. Press Enter to end them.");
        await Task.Run(Console.ReadLine);

        await crowd.Finish();
        string[] problems = [.. crowd.GetProblems()];
        Console.WriteLine($"{problems.Length} of {duels} duels lost. {crowd.PauseSummary}");
        foreach (string problem in problems) Console.WriteLine(problem);
        return problems.Length == 0;
    }
}
