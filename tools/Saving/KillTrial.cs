using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;

namespace Kelthorn.Tools.Saving;

/// <summary>
/// Repeatedly starts the game and kills it at a random moment. Checks that no saved progress is lost, and that each purchase or reward is
/// saved either completely or not at all.
/// </summary>
/// <param name="player">
/// Command-line argument that selects the game to run: <see cref="ShopGame.Command"/> or <see cref="LevelMapGame.Command"/>.
/// </param>
/// <param name="folder">Folder for the game's save files.</param>
/// <param name="diskFiller">Keeps the disk full to make most saves fail. Pass null to let the game save normally.</param>
internal sealed class KillTrial(string player, string folder, DiskFiller? diskFiller = null)
{
    /// <summary>Upper limit (exclusive) for the random number of <see cref="Report"/> lines after which a game is killed.</summary>
    private const int MaxReports = 12;

    /// <summary>Maximum free space to leave when filling the disk, in bytes.</summary>
    private const int MaxFreeBytes = 100_000;

    private readonly Random random = new();

    /// <summary>
    /// Hashes of all player states reported by the killed games. A loaded state that isn't among them was saved incompletely.
    /// </summary>
    private readonly HashSet<int> knownStates = [];

    private int kills;
    private int loads;
    private int saves;
    private int failures;
    private int lostSaves;
    private int incompleteStates;

    /// <summary>Highest player progress reported as saved so far. The next game must load at least this much.</summary>
    private int savedPoints;

    /// <summary>
    /// Runs the test. Returns false if saved progress was lost, if a purchase or reward was saved incompletely, or if there was nothing to
    /// check.
    /// </summary>
    /// <param name="times">Number of games to start and kill. If no save succeeds, the test continues with up to 20 times as many.</param>
    public bool Run(int times)
    {
        for (int i = 0; i < times || (saves == 0 && i < 20 * times); i++)
        {
            diskFiller?.Fill(random.Next(MaxFreeBytes));

            // On average, kill one game in ten during startup.
            RunGame(random.Next(10) == 0 ? 0 : random.Next(1, MaxReports));
        }

        // Start the game once more, only to check what the previous run saved.
        RunGame(reports: 1);
        return lostSaves == 0 && incompleteStates == 0 && loads > 0 && saves > 0 && (diskFiller is null || failures > 0);
    }

    public override string ToString() =>
        $"{kills} games killed; {saves} saves reported as successful and {failures} as failed; progress lost {lostSaves} times; "
        + $"{knownStates.Count} complete states reported, {incompleteStates} incomplete ones found";

    /// <summary>Starts a game, waits for the given number of reports, and kills the game shortly afterwards.</summary>
    private void RunGame(int reports)
    {
        using var game = Start();
        using var output = new BlockingCollection<string>();
        game.OutputDataReceived += (_, line) =>
        {
            if (line.Data is { } text) output.Add(text);
            else output.CompleteAdding();
        };

        game.BeginOutputReadLine();
        for (int i = 0; i < reports && output.TryTake(out string? line, Timeout.Infinite); i++) ProcessReport(line);

        Thread.Sleep(random.Next(reports == 0 ? 1000 : 30));
        game.Kill();
        kills++;
        foreach (string line in output.GetConsumingEnumerable()) ProcessReport(line);
    }

    private Process Start()
    {
        string program = typeof(KillTrial).Assembly.Location;
        return Process.Start(new ProcessStartInfo("dotnet", ["exec", program, player, folder]) { RedirectStandardOutput = true })!;
    }

    /// <summary>Updates the test results from a report line in the game's output.</summary>
    private void ProcessReport(string line)
    {
        // The last line may be cut off.
        if (line.Split(' ') is not [var keyword, var number]) return;
        if (!int.TryParse(number, CultureInfo.InvariantCulture, out int points)) return;

        switch (keyword)
        {
            case Report.Saved:
                saves++;
                savedPoints = Math.Max(savedPoints, points);
                break;
            case Report.Changed:
            case Report.Found when knownStates.Count == 0:
                knownStates.Add(points);
                break;
            case Report.Found when !knownStates.Contains(points):
                incompleteStates++;
                Console.Error.WriteLine($"Kill {kills}: a purchase or reward was saved incompletely.");
                break;
            case Report.Failed:
                failures++;
                break;
            case Report.Loaded:
                loads++;
                if (points >= savedPoints) break;
                lostSaves++;
                Console.Error.WriteLine($"Kill {kills}: the saved progress was {savedPoints}, but the next game loaded only {points}.");
                savedPoints = points;
                break;
        }
    }
}
