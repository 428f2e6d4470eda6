using System.Diagnostics;
using System.Text.Json;

namespace Kelthorn.Tools.Online;

/// <summary>Two processes, since one has one stage. They play one duel after the other.</summary>
internal sealed class PlayerPair : IDisposable
{
    private readonly Process[] players = [Start(), Start()];

    /// <param name="lies">Wrong messages for each right one.</param>
    /// <param name="cheat">Of the second player.</param>
    /// <param name="patience">See <see cref="BattleJob"/>.</param>
    public Task<BattleView[]> Play(int seed, Uri service, int room, int lies = 0, Cheat? cheat = null, int patience = 1) => Task.WhenAll(players.Select(async (player, i) =>
    {
        await player.StandardInput.WriteLineAsync(JsonSerializer.Serialize(new BattleJob(seed, service, room, i, lies, cheat, patience, lies == 0 ? DuelLogs.Of(seed, i) : null)));
        string view = await player.StandardOutput.ReadLineAsync() ?? throw new InvalidOperationException($"Seed {seed} has brought down its process.");
        return JsonSerializer.Deserialize<BattleView>(view)!;
    }));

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
