using System.Diagnostics;

namespace Kelthorn.Tools.Newcomers;

/// <summary>
/// A simulated new player who plays until the tutorial is complete. Each game runs in its own process, because some games are killed on
/// purpose.
/// </summary>
/// <param name="seed">Random seed, which decides how the newcomer plays.</param>
/// <param name="tell">Called with each line of the games' output.</param>
internal sealed class Life(int seed, Action<string> tell)
{
    /// <summary>Maximum number of games. A newcomer who needs more counts as stuck.</summary>
    private const int MostGames = 12;

    private readonly Account account = new();

    public int Seed => seed;

    public int Games { get; private set; }

    /// <summary>Total playing time, in seconds.</summary>
    public double Played { get; private set; }

    /// <summary>Whether the newcomer has completed the tutorial.</summary>
    public bool IsThrough { get; private set; }

    public List<string> Problems { get; } = [];

    /// <summary>Plays until the tutorial is complete or the newcomer is stuck.</summary>
    public void Live()
    {
        string folder = Directory.CreateTempSubdirectory("kelthorn-newcomer-").FullName;
        try
        {
            // The newcomer enters the same text everywhere, even as the path of the backup folder. That folder has to exist.
            Directory.CreateDirectory(Path.Combine(folder, Session.Name));
            while (!IsThrough && Games < MostGames) Play(folder);
            if (!IsThrough) Problems.Add("didn't complete the tutorial");
            else Problems.AddRange(account.GetProblems());
        }
        finally { Directory.Delete(folder, recursive: true); }
    }

    public override string ToString()
    {
        string result = IsThrough ? "finished" : "STUCK";
        string problems = string.Concat(Problems.Select(static problem => $"\n    {problem}"));
        return $"{seed}: {result} after {Played / 60:0.0} minutes in {Games} games{problems}";
    }

    private void Play(string folder)
    {
        string[] arguments = ["exec", typeof(Life).Assembly.Location, Session.Command, folder, $"{seed}", $"{Games++}"];
        var start = new ProcessStartInfo("dotnet", arguments) { RedirectStandardOutput = true };
        start.Environment["HOME"] = folder;                 // keeps all files of the game in this folder
        using var game = Process.Start(start)!;

        bool isEnded = false;
        while (game.StandardOutput.ReadLine() is { } line)
        {
            tell(line);
            if (line.StartsWith(Session.Problem, StringComparison.Ordinal)) Problems.Add(line[Session.Problem.Length..]);
            if (line.StartsWith(Session.Time, StringComparison.Ordinal)) Played += double.Parse(line[Session.Time.Length..]);
            Problems.AddRange(account.Read(line));
            IsThrough |= line == Session.Through;
            isEnded |= line == Session.Through || line == Session.Left;
        }

        game.WaitForExit();
        if (!isEnded) Problems.Add("a game has crashed");
    }
}
