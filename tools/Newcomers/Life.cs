using System.Diagnostics;

namespace Kelthorn.Tools.Newcomers;

/// <summary>One new player on a machine of his own. His game is killed now and then, so each time it is a process.</summary>
/// <param name="tell">Hears what he does.</param>
internal sealed class Life(int seed, Action<string> tell)
{
    /// <summary>Games after which somebody who still isn't through never will be.</summary>
    private const int MostGames = 12;

    private readonly Account account = new();

    public int Seed => seed;

    public int Games { get; private set; }

    /// <summary>Seconds that he has played.</summary>
    public double Played { get; private set; }

    public bool IsThrough { get; private set; }

    public List<string> Problems { get; } = [];

    public void Live()
    {
        string folder = Directory.CreateTempSubdirectory("kelthorn-newcomer-").FullName;
        try
        {
            Directory.CreateDirectory(Path.Combine(folder, Session.Name));      // he writes his name wherever something can be written, also as the folder for a second copy
            while (!IsThrough && Games < MostGames) Play(folder);
            if (!IsThrough) Problems.Add("never gets through");
            else Problems.AddRange(account.GetProblems());
        }
        finally { Directory.Delete(folder, recursive: true); }
    }

    public override string ToString() => $"{seed}: {(IsThrough ? "through" : "STUCK")} after {Played / 60:0.0} minutes in {Games} games{string.Concat(Problems.Select(static problem => $"\n    {problem}"))}";

    private void Play(string folder)
    {
        var start = new ProcessStartInfo("dotnet", ["exec", typeof(Life).Assembly.Location, Session.Command, folder, $"{seed}", $"{Games++}"]) { RedirectStandardOutput = true };
        start.Environment["HOME"] = folder;                 // whatever he writes stays there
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
        if (!isEnded) Problems.Add("the game has crashed");
    }
}
