using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Profile;

namespace Kelthorn.Rewards;

/// <summary>
/// Presents that the player can collect on the home page. The free present is available every few hours. The advert presents require
/// watching one advert each, and all of them reset together some hours after the first one was taken.
/// </summary>
public static class FreePresents
{
    /// <summary>Number of presents that the player can get by watching adverts before these presents reset.</summary>
    public const int AdvertPresents = 4;

    public static bool IsFreeRewardAvailable => !Profile.TakeNoADSFreeReward || FreeRewardTimeLeft <= TimeSpan.Zero;

    /// <summary>Whether the player can get a present for watching an advert now. Always false while the game offers no adverts.</summary>
    public static bool IsAdsRewardAvailable => AppState.HasAdverts && (Profile.CurrentProgressRewardADS < AdvertPresents || AdsRewardTimeLeft <= TimeSpan.Zero);

    /// <summary>Number of presents that the player can collect now, including advert presents.</summary>
    public static int Count => (IsFreeRewardAvailable ? 1 : 0) + (IsAdsRewardAvailable ? AdvertPresents - Progress : 0);

    /// <summary>Number of advert presents that the player has taken since these presents last reset.</summary>
    public static int Progress => AdsRewardTimeLeft <= TimeSpan.Zero ? 0 : Profile.CurrentProgressRewardADS;

    /// <summary>Time until the free present is available again. Zero or negative if the wait is over.</summary>
    public static TimeSpan FreeRewardTimeLeft
    {
        get
        {
            Profile.RewardFreeLatsReset = TimeManager.ClampToNow(Profile.RewardFreeLatsReset);
            return Profile.RewardFreeLatsReset + FreePeriod - TimeManager.UtcNow;
        }
    }

    /// <summary>Time until the advert presents reset. Zero or negative if the wait is over.</summary>
    public static TimeSpan AdsRewardTimeLeft
    {
        get
        {
            Profile.RewardADSLatsReset = TimeManager.ClampToNow(Profile.RewardADSLatsReset);
            return Profile.RewardADSLatsReset + TimeSpan.FromHours(Settings.HourResetADSReward) - TimeManager.UtcNow;
        }
    }

    /// <summary>How much of the wait for the next free present has passed, from 0 to 1.</summary>
    public static float FreeRewardProgress => IsFreeRewardAvailable ? 1 : (float)(1 - FreeRewardTimeLeft / FreePeriod);

    private static ProfileData Profile => ProfileManager.Profile;

    private static RewardADSPopupSettings Settings => SettingsProvider.GetRewardAdsPopupSettings();

    private static TimeSpan FreePeriod => TimeSpan.FromHours(Settings.HourResetFreeReward);

    public static IRewardItem GetFreeReward() => ToReward(Settings.GetFreeReward());

    /// <summary>Returns one of the presents that the player gets for watching adverts.</summary>
    /// <param name="index">Index of the present, from 0 to <see cref="AdvertPresents"/> - 1.</param>
    public static IRewardItem GetAdReward(int index) => ToReward(Settings.GetAdReward(index));

    /// <summary>
    /// Marks the free present as taken. Pass this method to <see cref="RewardLedger"/> as the payment callback, so that the present and
    /// this change are saved together.
    /// </summary>
    public static void TakeFreeReward()
    {
        Profile.TakeNoADSFreeReward = true;
        Profile.RewardFreeLatsReset = TimeManager.UtcNow;
    }

    /// <summary>
    /// Marks the next advert present as taken. Pass this method to <see cref="RewardLedger"/> as the payment callback, so that the present
    /// and this change are saved together.
    /// </summary>
    public static void AdvanceProgress()
    {
        int progress = Progress;
        if (progress == 0) Profile.RewardADSLatsReset = TimeManager.UtcNow;
        Profile.CurrentProgressRewardADS = Math.Min(progress + 1, AdvertPresents);
    }

    private static IRewardItem ToReward((string Name, int Amount) reward)
    {
        if (Enum.TryParse(reward.Name, out ResourceType resource))
            return new ResourceRewardData(resource, reward.Amount, RarityType.Normal) { Source = ResourceGainSource.RewardADSPopup };
        if (Enum.TryParse(reward.Name, out GiftType gift))
            return new GiftRewardData(gift, reward.Amount, RarityType.Normal);
        return new ChestRewardData(Enum.Parse<ChestType>(reward.Name), reward.Amount, RarityType.Normal);
    }
}
