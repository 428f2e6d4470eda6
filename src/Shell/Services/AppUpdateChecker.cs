using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Morvek.Common;
using Morvek.Common.Async;

namespace Kelthorn.Services;

/// <summary>Looks once whether this version can still be played. Nobody waits long for a service that is silent.</summary>
internal sealed class AppUpdateChecker(IUpdateService service)
{
    private const float Timeout = 2;

    /// <param name="onNoUpdate">This version is good enough, or nobody knows.</param>
    /// <param name="onUpdateNeeded">It is too old.</param>
    public void Check(Action onNoUpdate, Action<AppRelease> onUpdateNeeded)
    {
        var request = service.RequestRelease();
        if (request is { IsCompletedSuccessfully: true, Result: null }) onNoUpdate();
        else Tasks.StartAsync(Wait());

        IEnumerator Wait()
        {
            for (double end = Time.UnscaledNow + Timeout; !request.IsCompleted && Time.UnscaledNow < end;) yield return null;
            if (!request.IsCompletedSuccessfully) GameLogger.LogWarning($"Nobody tells which versions there are: {request.Exception?.InnerException?.Message}", LogChannel.Service);
            if (request is { IsCompletedSuccessfully: true, Result: { } release } && IsOlder(release.OldestPlayable)) onUpdateNeeded(release);
            else onNoUpdate();
        }
    }

    private static bool IsOlder(Version than) => Version.TryParse(AppState.VersionNumber, out var own) && own < than;
}
