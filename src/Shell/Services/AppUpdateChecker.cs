using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Morvek.Common;
using Morvek.Common.Async;

namespace Kelthorn.Services;

/// <summary>
/// Checks whether this version of the game is too old to play. If the version service doesn't respond, the game starts anyway.
/// </summary>
internal sealed class AppUpdateChecker(IUpdateService service)
{
    /// <summary>Maximum time to wait for the version service, in seconds.</summary>
    private const float Timeout = 2;

    /// <summary>Starts the check. Exactly one of the callbacks is called, possibly before this method returns.</summary>
    /// <param name="onNoUpdate">Called if this version can still be played, or if the check has failed or timed out.</param>
    /// <param name="onUpdateNeeded">Called with the latest release if this version is too old.</param>
    public void Check(Action onNoUpdate, Action<AppRelease> onUpdateNeeded)
    {
        var request = service.RequestRelease();
        if (request is { IsCompletedSuccessfully: true, Result: null }) onNoUpdate();
        else Tasks.StartAsync(Wait());

        IEnumerator Wait()
        {
            double end = Time.UnscaledNow + Timeout;
            while (!request.IsCompleted && Time.UnscaledNow < end) yield return null;

            if (!request.IsCompletedSuccessfully)
                GameLogger.LogWarning($"Couldn't check for updates: {request.Exception?.InnerException?.Message}", LogChannel.Service);

            if (request is { IsCompletedSuccessfully: true, Result: { } release } && IsOlderThan(release.OldestPlayable))
            {
                onUpdateNeeded(release);
            }
            else
            {
                onNoUpdate();
            }
        }
    }

    private static bool IsOlderThan(Version minVersion) => Version.TryParse(AppState.VersionNumber, out var currentVersion) && currentVersion < minVersion;
}
