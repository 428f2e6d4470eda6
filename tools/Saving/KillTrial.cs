using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;

namespace Kelthorn.Tools.Saving;

/// <summary>Kills one player after the other, and has each tell what it found.</summary>
/// <param name="player">The command that starts one.</param>
/// <param name="folder">Where they save.</param>
/// <param name="ballast">Keeps the disk full, if it should be.</param>
internal sealed class KillTrial(string player, string folder, Ballast? ballast = null)
{
    private const int MostReports = 12, MostRoom = 100_000;

    private readonly Random random = new();

    /// <summary>What the players had after each chest and purchase.</summary>
    private readonly HashSet<int> whole = [];

    private int kills, loads, saves, failures, lost, torn, safe;

    /// <summary>False if a save that was reported as done was not found again, if something was given or paid by half, or if nothing could be tried.</summary>
    public bool Run(int times)
    {
        for (int i = 0; i < times || (saves == 0 && i < 20 * times); i++)
        {
            ballast?.Fill(random.Next(MostRoom));
            // One in ten dies while it starts.
            Live(random.Next(10) == 0 ? 0 : random.Next(1, MostReports));
        }
        // The last one is only asked what it finds.
        Live(reports: 1);
        return lost == 0 && torn == 0 && loads > 0 && saves > 0 && (ballast is null || failures > 0);
    }

    public override string ToString() =>
        $"{kills} kills, {saves} saves reported as done, {failures} as failed, {lost} times something was lost, {whole.Count} chests opened and things bought, {torn} of them found by half";

    /// <summary>Lets a player live for so many reports, and then for another moment.</summary>
    private void Live(int reports)
    {
        using var game = Start();
        using var heard = new BlockingCollection<string>();
        game.OutputDataReceived += (_, line) =>
        {
            if (line.Data is { } text) heard.Add(text);
            else heard.CompleteAdding();
        };
        game.BeginOutputReadLine();
        for (int i = 0; i < reports && heard.TryTake(out string? line, Timeout.Infinite); i++) Note(line);
        Thread.Sleep(random.Next(reports == 0 ? 1000 : 30));
        game.Kill();
        kills++;
        foreach (string line in heard.GetConsumingEnumerable()) Note(line);
    }

    private Process Start()
    {
        string program = typeof(KillTrial).Assembly.Location;
        return Process.Start(new ProcessStartInfo("dotnet", ["exec", program, player, folder]) { RedirectStandardOutput = true })!;
    }

    private void Note(string line)
    {
        // The last line may be cut off.
        if (line.Split(' ') is not [var what, var number] || !int.TryParse(number, CultureInfo.InvariantCulture, out int points)) return;
        switch (what)
        {
            case Report.Saved:
                saves++;
                safe = Math.Max(safe, points);
                break;
            case Report.Changed:
            case Report.Found when whole.Count == 0:
                whole.Add(points);
                break;
            case Report.Found when !whole.Contains(points):
                torn++;
                Console.Error.WriteLine($"Kill {kills}: something was given or paid by half.");
                break;
            case Report.Failed:
                failures++;
                break;
            case Report.Loaded:
                loads++;
                if (points >= safe) break;
                lost++;
                Console.Error.WriteLine($"Kill {kills}: {safe} was reported as saved, but {points} was found.");
                safe = points;
                break;
        }
    }
}
