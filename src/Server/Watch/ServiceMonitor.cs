namespace Kelthorn.Server;

/// <summary>Looks after the service as long as it runs, and tells the operator once a minute how many play.</summary>
internal sealed class Watchman(Gates gates, Doorkeeper door, Journal journal, TimeProvider clock, Neighbours? neighbours = null)
{
    private static readonly TimeSpan interval = TimeSpan.FromSeconds(1), report = TimeSpan.FromMinutes(1);

    private string last = "";

    public bool CanMeet => !door.IsFull && neighbours is not { CanMeet: false };

    public async Task Watch(CancellationToken end)
    {
        long told = clock.GetTimestamp();
        while (!end.IsCancellationRequested)
        {
            if (neighbours is not null) await neighbours.Look();
            await Task.Delay(interval, clock, end).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
            if (clock.GetElapsedTime(told) < report) continue;
            told = clock.GetTimestamp();
            Report();
        }
    }

    private void Report()
    {
        // Each duel is counted once, whichever servers its players are at.
        string now = $"{gates.Count} players, {gates.Values.Count(static gate => gate.LeadsDuel)} duels{(neighbours is null ? "" : $", {neighbours.Servers} servers")}";
        if (now != last) journal.Tell(now);
        last = now;
        journal.TellCounts();
    }
}
