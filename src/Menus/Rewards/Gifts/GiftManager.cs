using System.Collections;
using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Rewards;

/// <summary>Only so many adverts shorten the time of gifts, and only so many add a card to one. After a while there are as many again.</summary>
public sealed class GiftManager : SingleBehaviour<GiftManager>
{
    private const float Period = 1;

    public event Action? VideoCountReset;

    /// <summary>That one advert takes off the time of a gift.</summary>
    public static int SkipMinutes => Settings.RewardedVideoSkipMinutes;

    private static GiftMainSettings Settings => SettingsProvider.GetGiftMainSettings();

    protected override void Construct() { }

    protected override void CleanUp() { }

    protected override void OnStarted()
    {
        LifecycleLog.Trace(LifecycleStage.BeginInit, nameof(GiftManager), nameof(OnStarted));
        StartRoutine(Refill());
    }

    private IEnumerator Refill()
    {
        while (true)
        {
            var profile = ProfileManager.Profile;
            profile.GiftRewardedVideoLastReset = TimeManager.ClampToNow(profile.GiftRewardedVideoLastReset);
            profile.GiftRewardedVideoLastResetCardADS = TimeManager.ClampToNow(profile.GiftRewardedVideoLastResetCardADS);
            if (IsOver(profile.GiftRewardedVideoLastReset, Settings.RewardedVideoResetTimer))
            {
                (profile.GiftRewardedVideoLastReset, profile.CurGiftRewardedVideoCount) = (TimeManager.UtcNow, Settings.RewardedVideoCount);
                VideoCountReset.Raise();
            }
            if (IsOver(profile.GiftRewardedVideoLastResetCardADS, Settings.RewardedVideoResetTimerAddCard))
                (profile.GiftRewardedVideoLastResetCardADS, profile.CurGiftRewardedVideoCountCardADS) = (TimeManager.UtcNow, Settings.RewardedVideoCountAddCard);
            yield return Wait.Seconds(Period);
        }
    }

    /// <summary>Whether so many minutes have passed, as they have for a new player.</summary>
    private static bool IsOver(DateTime start, int minutes) => TimeManager.UtcNow - start >= TimeSpan.FromMinutes(minutes);
}
