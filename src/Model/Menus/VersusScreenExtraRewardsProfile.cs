using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Services;

namespace Kelthorn.Menus;

/// <summary>Part of the profile that limits how many adverts the player can see after battles.</summary>
public sealed class VersusScreenExtraRewardsProfile
{
    private static VersusScreenAdSettings Settings => SettingsProvider.GetVersusScreenAdSettings();

    private bool IsInterstitialPeriodOver => TimeManager.UtcNow > InterstitialLastPeriodResetTime.AddHours(Settings.InterstitialRechargePeriod);

    /// <summary>Number of adverts that the player can still watch for extra coins in the current period.</summary>
    public int availableViews { get; set; }

    /// <summary>When the current period for extra-coin adverts began, in UTC.</summary>
    public DateTime lastPeriodResetTime { get; set; }

    /// <summary>
    /// Number of interstitial adverts that can still be shown in the current period. These appear without being requested by the player.
    /// </summary>
    public int InterstitialAvailableViews { get; set; }

    /// <summary>When the current period for interstitial adverts began, in UTC. Each period begins with its first advert.</summary>
    public DateTime InterstitialLastPeriodResetTime { get; set; }

    public DateTime InterstitialLastShowTime { get; set; }

    public void SetDefaultData()
    {
        availableViews = Settings.MaxRewardAdViewsPerPeriod;
        InterstitialAvailableViews = 0;
    }

    /// <summary>
    /// Returns whether the player can watch another advert for extra coins. Starts a new period if the previous one is over.
    /// </summary>
    public bool IsExtraRewardAvailable()
    {
        lastPeriodResetTime = TimeManager.ClampToNow(lastPeriodResetTime);
        if (lastPeriodResetTime == DateTime.MinValue)
        {
            lastPeriodResetTime = TimeManager.UtcNow;
        }
        else if (TimeManager.UtcNow > lastPeriodResetTime.AddHours(Settings.RewardAdRechargePeriod))
        {
            lastPeriodResetTime = TimeManager.UtcNow;
            availableViews = Settings.MaxRewardAdViewsPerPeriod;
        }
        return availableViews > 0;
    }

    /// <summary>Returns whether an interstitial advert can be shown now.</summary>
    public bool IsInterstitialAvailable()
    {
        if (!MobileAdsInterstitial.IsEnabled) return false;
        InterstitialLastPeriodResetTime = TimeManager.ClampToNow(InterstitialLastPeriodResetTime);
        InterstitialLastShowTime = TimeManager.ClampToNow(InterstitialLastShowTime);
        if (IsInterstitialPeriodOver) InterstitialAvailableViews = MobileAdsInterstitial.MaxViews;
        return InterstitialAvailableViews > 0 && TimeManager.UtcNow > InterstitialLastShowTime.AddSeconds(Settings.InterstitialCooldown);
    }

    /// <summary>Counts an interstitial advert that is about to be shown.</summary>
    public void ProcessInterstitialShown()
    {
        if (IsInterstitialPeriodOver) InterstitialLastPeriodResetTime = TimeManager.UtcNow;
        InterstitialAvailableViews--;
        InterstitialLastShowTime = TimeManager.UtcNow;
    }
}
