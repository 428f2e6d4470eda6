using System.Diagnostics;

namespace Kelthorn.Tools.Newcomers;

/// <summary>
/// A simulated new player who plays until the tutorial is complete. Each <see cref="Session"/> runs in its own process, because some
/// sessions are killed on purpose.
/// </summary>
/// <param name="seed">Random seed for the player's behaviour.</param>
/// <param name="onOutput">Called with each line that the game processes print.</param>
internal sealed class Newcomer(int seed, Action<string> onOutput)
{
    /// <summary>Maximum number of times to start the game. A player who needs more counts as stuck.</summary>
    private const int MaxGames = 12;

    private readonly RewardTally rewards = new();

    public int Seed => seed;

    public int GameCount { get; private set; }

    /// <summary>Total playing time across all sessions, in seconds of game time.</summary>
    public double PlayedSeconds { get; private set; }

    /// <summary>Whether the player has completed the tutorial.</summary>
    public bool IsFinished { get; private set; }

    public List<string> Problems { get; } = [];

    /// <summary>Plays until the tutorial is complete or the player is stuck.</summary>
    public void PlayTutorial()
    {
        string folder = Directory.CreateTempSubdirectory("kelthorn-newcomer-").FullName;
        try
        {
            // The simulated player enters the same text everywhere, even as the path of the backup folder. That folder has to exist.
            Directory.CreateDirectory(Path.Combine(folder, Session.TypedText));
            while (!IsFinished && GameCount < MaxGames) PlayGame(folder);
            if (!IsFinished) Problems.Add("didn't complete the tutorial");
            else Problems.AddRange(rewards.GetProblems());
        }
        finally { Directory.Delete(folder, recursive: true); }
    }

    public override string ToString()
    {
        string result = IsFinished ? "finished" : "STUCK";
        string problems = string.Concat(Problems.Select(static problem => $"\n    {problem}"));
        return $"{seed}: {result} after {PlayedSeconds / 60:0.0} minutes in {GameCount} games{problems}";
    }

    private void PlayGame(string folder)
    {
        string[] arguments = ["exec", typeof(Newcomer).Assembly.Location, Session.Command, folder, $"{seed}", $"{GameCount++}"];
        var start = new ProcessStartInfo("dotnet", arguments) { RedirectStandardOutput = true };
        start.Environment["HOME"] = folder;                 // keeps all files of the game in this folder
        using var game = Process.Start(start)!;

        bool isEnded = false;
        while (game.StandardOutput.ReadLine() is { } line)
        {
            onOutput(line);
            if (line.StartsWith(Session.ProblemPrefix, StringComparison.Ordinal))
                Problems.Add(line[Session.ProblemPrefix.Length..]);
            if (line.StartsWith(Session.PlayedPrefix, StringComparison.Ordinal))
                PlayedSeconds += double.Parse(line[Session.PlayedPrefix.Length..]);
            Problems.AddRange(rewards.Read(line));
            IsFinished |= line == Session.FinishedLine;
            isEnded |= line == Session.FinishedLine || line == Session.UnfinishedLine;
        }

        game.WaitForExit();
        if (!isEnded) Problems.Add("a game has crashed");
    }
}
