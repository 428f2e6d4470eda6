using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Services;

/// <summary>What analytics has to remember from one start to the next.</summary>
public sealed class AnalyticsProfile
{
    public int launchCount { get; set; }

    public DateTime firstInstallTime { get; set; }

    /// <summary>As the last start saw it.</summary>
    public DateTime lastInstallTime { get; set; }

    public int installCount { get; set; }

    public int adManagerErrorCountBeforeSuccessfulShow { get; set; }

    /// <summary>For which an advert was last asked.</summary>
    public AdPlacement lastAdManagerPlacement { get; set; } = AdPlacement.None;

    /// <summary>The first start of the present installation, in universal time.</summary>
    public DateTime AfterInstallLaunchTimeUtc { get; set; }

    /// <summary>Counts a start, and an installation if the profile hasn't been on this one yet.</summary>
    /// <returns>Whether the installation is new.</returns>
    public bool GameSaveLoaded()
    {
        var installed = AppInstallTime.InstallTime;
        launchCount++;
        if (firstInstallTime == DateTime.MinValue) firstInstallTime = installed;
        if (lastInstallTime > installed) GameLogger.LogWarning($"AnalyticsProfile: saved lastInstallTime {lastInstallTime} UTC is later than newLastInstallTime {installed} UTC", LogChannel.Analytics);
        if (lastInstallTime == installed) return false;
        installCount++;
        (lastInstallTime, AfterInstallLaunchTimeUtc) = (installed, TimeManager.UtcNow);
        return true;
    }

    /// <summary>An advert has closed: tells how often it had gone wrong before.</summary>
    public void CheckNeedLogAdFailRetry()
    {
        if (adManagerErrorCountBeforeSuccessfulShow == 0) return;
        AnalyticsAggregator.LogAdFailRetry(AdType.Reward, lastAdManagerPlacement, adManagerErrorCountBeforeSuccessfulShow);
        adManagerErrorCountBeforeSuccessfulShow = 0;
    }
}
