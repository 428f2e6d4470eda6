using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Services;

namespace Kelthorn.Menus;

/// <summary>How many adverts the page after a battle may still show in the present period.</summary>
public sealed class VersusScreenExtraRewardsProfile
{
    private static VersusScreenAdSettings Settings => SettingsProvider.GetVersusScreenAdSettings();

    private bool IsInterstitialPeriodOver => TimeManager.UtcNow > InterstitialLastPeriodResetTime.AddHours(Settings.InterstitialRechargePeriod);

    /// <summary>For more coins.</summary>
    public int availableViews { get; set; }

    public DateTime lastPeriodResetTime { get; set; }

    public int InterstitialAvailableViews { get; set; }

    /// <summary>The period begins with the first advert that is shown in it.</summary>
    public DateTime InterstitialLastPeriodResetTime { get; set; }

    public DateTime InterstitialLastShowTime { get; set; }

    public void SetDefaultData()
    {
        availableViews = Settings.MaxRewardAdViewsPerPeriod;
        InterstitialAvailableViews = 0;
    }

    /// <summary>Whether an advert may still pay for a battle. With the first question a period begins, and with each that is over the next one.</summary>
    public bool IsExtraRewardAvailable()
    {
        lastPeriodResetTime = TimeManager.ClampToNow(lastPeriodResetTime);
        if (lastPeriodResetTime == DateTime.MinValue) lastPeriodResetTime = TimeManager.UtcNow;
        else if (TimeManager.UtcNow > lastPeriodResetTime.AddHours(Settings.RewardAdRechargePeriod)) (lastPeriodResetTime, availableViews) = (TimeManager.UtcNow, Settings.MaxRewardAdViewsPerPeriod);
        return availableViews > 0;
    }

    /// <summary>Whether an advert that nobody asked for may come now.</summary>
    public bool IsInterstitialAvailable()
    {
        if (!MobileAdsInterstitial.IsEnabled) return false;
        (InterstitialLastPeriodResetTime, InterstitialLastShowTime) = (TimeManager.ClampToNow(InterstitialLastPeriodResetTime), TimeManager.ClampToNow(InterstitialLastShowTime));
        if (IsInterstitialPeriodOver) InterstitialAvailableViews = MobileAdsInterstitial.MaxViews;
        return InterstitialAvailableViews > 0 && TimeManager.UtcNow > InterstitialLastShowTime.AddSeconds(Settings.InterstitialCooldown);
    }

    public void ProcessInterstitialShown()
    {
        if (IsInterstitialPeriodOver) InterstitialLastPeriodResetTime = TimeManager.UtcNow;
        InterstitialAvailableViews--;
        InterstitialLastShowTime = TimeManager.UtcNow;
    }
}
