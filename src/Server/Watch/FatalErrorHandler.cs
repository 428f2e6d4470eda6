using Microsoft.Extensions.Logging;

namespace Kelthorn.Server;

/// <summary>A server that the others don't know any more must not go on: its players are with them, or never meet theirs.</summary>
internal sealed class Verdict(Journal journal) : IFatalErrorHandler
{
    private readonly TaskCompletionSource fallen = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private bool hasFallen;

    public Task Fallen => fallen.Task;

    public void Fall(string why)
    {
        if (Interlocked.Exchange(ref hasFallen, true)) return;
        // The program ends as soon as it hears of it, and would take an unwritten line with it.
        journal.Tell($"{why} This server ends and has to be started again.", LogLevel.Error);
        fallen.SetResult();
    }

    public bool IsUnexpected(Exception exception) => true;

    public void OnFatalException(object? sender = null, string? context = null, Exception? exception = null) =>
        Fall("The other servers have given this one up: it was silent for too long, or their clocks differ.");
}
