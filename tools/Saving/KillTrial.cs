using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;

namespace Kelthorn.Tools.Saving;

/// <summary>
/// Repeatedly starts a game and kills it at a random moment. Checks that no saved progress is lost, and that each purchase or reward is
/// saved either completely or not at all.
/// </summary>
/// <param name="player">Game to start: <see cref="Player.Command"/> or <see cref="Climber.Command"/>.</param>
/// <param name="folder">Folder in which the games save.</param>
/// <param name="ballast">Keeps the disk full, so that most saves fail. Pass null to let the games save normally.</param>
internal sealed class KillTrial(string player, string folder, Ballast? ballast = null)
{
    /// <summary>Upper limit for the number of reports after which a game is killed, exclusive.</summary>
    private const int MostReports = 12;

    /// <summary>Maximum free space on a disk that is kept full, in bytes.</summary>
    private const int MostRoom = 100_000;

    private readonly Random random = new();

    /// <summary>Hashes of all states that the games have reported. A loaded state that isn't among them was saved incompletely.</summary>
    private readonly HashSet<int> whole = [];

    private int kills;
    private int loads;
    private int saves;
    private int failures;
    private int lost;
    private int torn;

    /// <summary>Highest progress that a game has reported as saved. Later games must find at least this.</summary>
    private int safe;

    /// <summary>
    /// Runs the test. Returns false if saved progress was lost, if a purchase or reward was saved incompletely, or if there was nothing to
    /// check.
    /// </summary>
    /// <param name="times">Number of games to kill. If none of them manages to save, more are started, up to 20 times this number.</param>
    public bool Run(int times)
    {
        for (int i = 0; i < times || (saves == 0 && i < 20 * times); i++)
        {
            ballast?.Fill(random.Next(MostRoom));

            // Every tenth game, on average, is killed during startup.
            Live(random.Next(10) == 0 ? 0 : random.Next(1, MostReports));
        }

        // Start a last game, only to check what the previous one saved.
        Live(reports: 1);
        return lost == 0 && torn == 0 && loads > 0 && saves > 0 && (ballast is null || failures > 0);
    }

    public override string ToString() =>
        $"{kills} games killed; {saves} saves reported as successful and {failures} as failed; progress lost {lost} times; "
        + $"{whole.Count} complete states reported, {torn} incomplete ones found";

    /// <summary>Starts a game, waits for a number of reports, and kills the game shortly afterwards.</summary>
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

    /// <summary>Processes a line from a game's output.</summary>
    private void Note(string line)
    {
        // The last line may be cut off.
        if (line.Split(' ') is not [var what, var number]) return;
        if (!int.TryParse(number, CultureInfo.InvariantCulture, out int points)) return;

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
                Console.Error.WriteLine($"Kill {kills}: a purchase or reward was saved incompletely.");
                break;
            case Report.Failed:
                failures++;
                break;
            case Report.Loaded:
                loads++;
                if (points >= safe) break;
                lost++;
                Console.Error.WriteLine($"Kill {kills}: the saved progress was {safe}, but the next game loaded only {points}.");
                safe = points;
                break;
        }
    }
}
