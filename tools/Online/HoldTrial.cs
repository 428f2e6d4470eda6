namespace Kelthorn.Tools.Online;

/// <summary>Keeps duels going on at somebody's own servers, who updates, kills or unplugs them meanwhile.</summary>
internal static class HoldTrial
{
    /// <returns>Whether none was lost.</returns>
    public static async Task<bool> Run(int duels, Uri address)
    {
        await using var crowd = new Crowd(address);
        await crowd.GrowTo(duels);
        Console.WriteLine($"{duels} duels are going on. Enter ends them.");
        await Task.Run(Console.ReadLine);
        await crowd.Finish();
        string[] problems = [.. crowd.Problems()];
        Console.WriteLine($"{problems.Length} of {duels} duels lost. {crowd.Pauses}");
        foreach (string problem in problems) Console.WriteLine(problem);
        return problems.Length == 0;
    }
}
