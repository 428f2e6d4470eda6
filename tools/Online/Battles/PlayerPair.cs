using System.Diagnostics;
using System.Text.Json;

namespace Kelthorn.Tools.Online;

/// <summary>Two processes, since one has one stage. They play one duel after the other.</summary>
internal sealed class PlayerPair : IDisposable
{
    /// <summary>Where many games start at once on a busy machine their links can tear before the first turn. Then the two search each other again, under another number.</summary>
    private const int MostSearches = 3, OtherRooms = 1_000_000;

    private readonly Process[] players = [Start(), Start()];

    /// <param name="lies">Wrong messages for each right one.</param>
    /// <param name="cheat">Of the second player.</param>
    /// <param name="patience">See <see cref="BattleJob"/>.</param>
    public async Task<BattleView[]> Play(int seed, Uri service, int room, int lies = 0, Cheat? cheat = null, int patience = 1)
    {
        for (int search = 1; ; search++, room += OtherRooms)
        {
            var views = await Task.WhenAll(players.Select(async (player, i) =>
            {
                await player.StandardInput.WriteLineAsync(JsonSerializer.Serialize(new BattleJob(seed, service, room, i, lies, cheat, patience, lies == 0 ? DuelLogs.Of(seed, i) : null)));
                string view = await player.StandardOutput.ReadLineAsync() ?? throw new InvalidOperationException($"Seed {seed} has brought down its process.");
                return JsonSerializer.Deserialize<BattleView>(view)!;
            }));
            if (search == MostSearches || !Array.Exists(views, static view => view.Turns.Count == 0 && view.Problems.Any(static problem => problem is Duelist.NotMet or Duelist.Left))) return views;
            Console.WriteLine($"Seed {seed}: the two lose each other before the first turn and search again");
        }
    }

    public void Dispose()
    {
        foreach (var player in players)
        {
            player.StandardInput.Close();
            player.WaitForExit();
            player.Dispose();
        }
    }

    private static Process Start()
    {
        string program = Environment.ProcessPath!;
        bool isHost = Path.GetFileNameWithoutExtension(program) == "dotnet";
        string[] args = isHost ? [typeof(PlayerPair).Assembly.Location, "play"] : ["play"];
        return Process.Start(new ProcessStartInfo(program, args) { RedirectStandardInput = true, RedirectStandardOutput = true })!;
    }
}
