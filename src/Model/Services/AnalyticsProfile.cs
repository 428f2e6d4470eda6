using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Services;

/// <summary>Analytics data that is saved in the profile.</summary>
public sealed class AnalyticsProfile
{
    public int launchCount { get; set; }

    public DateTime firstInstallTime { get; set; }

    /// <summary>
    /// <see cref="AppInstallTime.InstallTime"/> at the previous launch. A different value means that the profile has moved to a new
    /// installation.
    /// </summary>
    public DateTime lastInstallTime { get; set; }

    public int installCount { get; set; }

    public int adManagerErrorCountBeforeSuccessfulShow { get; set; }

    /// <summary>Placement of the most recently requested advert.</summary>
    public AdPlacement lastAdManagerPlacement { get; set; } = AdPlacement.None;

    /// <summary>When this profile was first used with the current installation, in UTC.</summary>
    public DateTime AfterInstallLaunchTimeUtc { get; set; }

    /// <summary>
    /// Increments the launch count. If the profile is new to the current installation, also increments the install count.
    /// </summary>
    /// <returns>Whether the installation is new to this profile.</returns>
    public bool GameSaveLoaded()
    {
        var installTime = AppInstallTime.InstallTime;
        launchCount++;
        if (firstInstallTime == DateTime.MinValue) firstInstallTime = installTime;
        if (lastInstallTime > installTime)
        {
            GameLogger.LogWarning(
                $"AnalyticsProfile: saved lastInstallTime {lastInstallTime} UTC is later than newLastInstallTime {installTime} UTC",
                LogChannel.Analytics);
        }

        if (lastInstallTime == installTime) return false;

        installCount++;
        lastInstallTime = installTime;
        AfterInstallLaunchTimeUtc = TimeManager.UtcNow;
        return true;
    }

    /// <summary>
    /// Reports how many errors occurred before an advert was shown, if any, and resets the counter. Call this when an advert has closed.
    /// </summary>
    public void CheckNeedLogAdFailRetry()
    {
        if (adManagerErrorCountBeforeSuccessfulShow == 0) return;
        AnalyticsAggregator.LogAdFailRetry(AdType.Reward, lastAdManagerPlacement, adManagerErrorCountBeforeSuccessfulShow);
        adManagerErrorCountBeforeSuccessfulShow = 0;
    }
}
