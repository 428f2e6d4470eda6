using Microsoft.Extensions.Logging;

namespace Kelthorn.Server;

/// <summary>
/// Signals that this server must shut down because it is no longer part of the cluster. If it kept running, its players couldn't be matched
/// with players on other servers.
/// </summary>
internal sealed class FatalErrorHandler(Journal journal) : IFatalErrorHandler
{
    private readonly TaskCompletionSource failure = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private bool hasFailed;

    /// <summary>Task that completes when this server must shut down.</summary>
    public Task Failure => failure.Task;

    public void Fail(string reason)
    {
        if (Interlocked.Exchange(ref hasFailed, true)) return;
        // Log this first, because the program exits as soon as the task completes.
        journal.Write($"{reason} This server is shutting down and must be restarted.", LogLevel.Error);
        failure.SetResult();
    }

    public bool IsUnexpected(Exception exception) => true;

    public void OnFatalException(object? sender = null, string? context = null, Exception? exception = null) =>
        Fail("The other servers have removed this one from the cluster, because it didn't respond for too long or their clocks differ.");
}
