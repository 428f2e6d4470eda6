using Microsoft.Extensions.Logging;

namespace Kelthorn.Server;

/// <summary>The others give up a server that is silent for seconds. Its players are with them then, so it must not go on.</summary>
internal sealed class Verdict(Journal journal) : IFatalErrorHandler
{
    private readonly TaskCompletionSource fallen = new(TaskCreationOptions.RunContinuationsAsynchronously);

    public Task Fallen => fallen.Task;

    /// <summary>None of them is known any more.</summary>
    public void Fall() => fallen.TrySetResult();

    public bool IsUnexpected(Exception exception) => true;

    public void OnFatalException(object? sender = null, string? context = null, Exception? exception = null)
    {
        if (fallen.TrySetResult()) journal.Tell("The other servers have given this one up, as it was silent for too long. It ends and has to be started again.", LogLevel.Error);
    }
}
