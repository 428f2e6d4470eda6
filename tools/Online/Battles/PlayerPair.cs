using System.Diagnostics;
using System.Text.Json;

namespace Kelthorn.Tools.Online;

/// <summary>
/// Two game clients that play duels against each other. Each has its own process, because a process can only run one client.
/// </summary>
internal sealed class PlayerPair : IDisposable
{
    /// <summary>
    /// Maximum number of attempts to start a duel. When many clients start at once on a busy machine, connections can break before the
    /// first turn.
    /// </summary>
    private const int MaxAttempts = 3;

    /// <summary>Amount added to the room code for each new attempt.</summary>
    private const int RoomStep = 1_000_000;

    private readonly Process[] players = [Start(), Start()];

    /// <summary>Plays a duel and returns the result from each client.</summary>
    /// <param name="seed">Random seed. Also determines the conditions of the duel, see <see cref="DuelJob"/>.</param>
    /// <param name="service">Address of the service.</param>
    /// <param name="room">Room code for the first attempt.</param>
    /// <param name="invalidMessageRate">Number of invalid messages to add after each valid one.</param>
    /// <param name="cheat">How the second player cheats, or null if both are honest.</param>
    /// <param name="timeoutFactor">Factor by which network timeouts are extended.</param>
    public async Task<DuelResult[]> Play(int seed, Uri service, int room, int invalidMessageRate = 0, Cheat? cheat = null, int timeoutFactor = 1)
    {
        for (int attempt = 1; ; attempt++, room += RoomStep)
        {
            for (int i = 0; i < players.Length; i++)
            {
                string? log = invalidMessageRate == 0 ? DuelLogs.GetPath(seed, i) : null;
                var job = new DuelJob(seed, service, room, i, invalidMessageRate, cheat, timeoutFactor, log);
                await players[i].StandardInput.WriteLineAsync(JsonSerializer.Serialize(job));
            }

            // The player who enters the room first chooses the level. This must always be the same player, or a repeated duel would take place
            // in another level. So the second one waits until the first one is there.
            await ReadLine(players[0]);
            await players[1].StandardInput.WriteLineAsync();
            var results = await Task.WhenAll(players.Select(async player => JsonSerializer.Deserialize<DuelResult>(await ReadLine(player))!));

            bool isLost = Array.Exists(results, static result =>
                result.Turns.Count == 0 && result.Problems.Any(static problem => problem is Duelist.NotFoundProblem or Duelist.DisconnectedProblem));
            if (attempt == MaxAttempts || !isLost) return results;
            Console.WriteLine($"Seed {seed}: the players lost each other before the first turn and search again");
        }

        async Task<string> ReadLine(Process player) =>
            await player.StandardOutput.ReadLineAsync() ?? throw new InvalidOperationException($"The game with seed {seed} has crashed.");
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
