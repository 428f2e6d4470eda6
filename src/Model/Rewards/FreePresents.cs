using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Profile;

namespace Kelthorn.Rewards;

/// <summary>
/// What is free on the first page: one present every few hours, and while there are adverts some more for one advert each, one after the other. Those come back together, so
/// many hours after the first of them was taken.
/// </summary>
public static class FreePresents
{
    /// <summary>How many there are for adverts.</summary>
    public const int AdvertPresents = 4;

    public static bool IsFreeRewardAvailable => !Profile.TakeNoADSFreeReward || FreeRewardTimeLeft <= TimeSpan.Zero;

    /// <summary>Only who sees adverts can have one.</summary>
    public static bool IsAdsRewardAvailable => AppState.HasAdverts && (Profile.CurrentProgressRewardADS < AdvertPresents || AdsRewardTimeLeft <= TimeSpan.Zero);

    /// <summary>How many could be taken, one after the other.</summary>
    public static int Count => (IsFreeRewardAvailable ? 1 : 0) + (IsAdsRewardAvailable ? AdvertPresents - Progress : 0);

    /// <summary>How many of those for adverts were taken.</summary>
    public static int Progress => AdsRewardTimeLeft <= TimeSpan.Zero ? 0 : Profile.CurrentProgressRewardADS;

    /// <summary>Until the free one is there again.</summary>
    public static TimeSpan FreeRewardTimeLeft
    {
        get
        {
            Profile.RewardFreeLatsReset = TimeManager.ClampToNow(Profile.RewardFreeLatsReset);
            return Profile.RewardFreeLatsReset + FreePeriod - TimeManager.UtcNow;
        }
    }

    /// <summary>Until those for adverts are there again.</summary>
    public static TimeSpan AdsRewardTimeLeft
    {
        get
        {
            Profile.RewardADSLatsReset = TimeManager.ClampToNow(Profile.RewardADSLatsReset);
            return Profile.RewardADSLatsReset + TimeSpan.FromHours(Settings.HourResetADSReward) - TimeManager.UtcNow;
        }
    }

    /// <summary>How much of the wait for the free one is over, from 0 to 1.</summary>
    public static float FreePart => IsFreeRewardAvailable ? 1 : (float)(1 - FreeRewardTimeLeft / FreePeriod);

    private static ProfileData Profile => ProfileManager.Profile;

    private static RewardADSPopupSettings Settings => SettingsProvider.GetRewardAdsPopupSettings();

    private static TimeSpan FreePeriod => TimeSpan.FromHours(Settings.HourResetFreeReward);

    public static IRewardItem GetFreeReward() => ToReward(Settings.GetFreeReward());

    /// <param name="index">From 0 on, below <see cref="AdvertPresents"/>.</param>
    public static IRewardItem GetAdReward(int index) => ToReward(Settings.GetAdReward(index));

    /// <summary>To be booked together with the free one.</summary>
    public static void TakeFreeReward() => (Profile.TakeNoADSFreeReward, Profile.RewardFreeLatsReset) = (true, TimeManager.UtcNow);

    /// <summary>To be booked together with one for an advert.</summary>
    public static void AdvanceProgress()
    {
        int progress = Progress;
        if (progress == 0) Profile.RewardADSLatsReset = TimeManager.UtcNow;
        Profile.CurrentProgressRewardADS = Math.Min(progress + 1, AdvertPresents);
    }

    private static IRewardItem ToReward((string Name, int Amount) reward)
    {
        if (Enum.TryParse(reward.Name, out ResourceType resource)) return new ResourceRewardData(resource, reward.Amount, RarityType.Normal) { Source = ResourceGainSource.RewardADSPopup };
        if (Enum.TryParse(reward.Name, out GiftType gift)) return new GiftRewardData(gift, reward.Amount, RarityType.Normal);
        return new ChestRewardData(Enum.Parse<ChestType>(reward.Name), reward.Amount, RarityType.Normal);
    }
}
