using System.Collections;
using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Rewards;

/// <summary>Periodically resets how many adverts the player can watch to shorten a gift's timer or to add a card to a gift.</summary>
public sealed class GiftManager : SingleBehaviour<GiftManager>
{
    /// <summary>Time between checks for a due reset, in seconds.</summary>
    private const float CheckInterval = 1;

    /// <summary>Raised when the number of adverts that the player can watch to shorten gift timers has been reset.</summary>
    public event Action? VideoCountReset;

    /// <summary>Number of minutes by which an advert shortens a gift's timer.</summary>
    public static int SkipMinutes => Settings.RewardedVideoSkipMinutes;

    private static GiftMainSettings Settings => SettingsProvider.GetGiftMainSettings();

    protected override void Construct() { }

    protected override void CleanUp() { }

    protected override void OnStarted()
    {
        LifecycleLog.Trace(LifecycleStage.BeginInit, nameof(GiftManager), nameof(OnStarted));
        StartRoutine(RestoreCounts());
    }

    private IEnumerator RestoreCounts()
    {
        while (true)
        {
            var profile = ProfileManager.Profile;
            profile.GiftRewardedVideoLastReset = TimeManager.ClampToNow(profile.GiftRewardedVideoLastReset);
            profile.GiftRewardedVideoLastResetCardADS = TimeManager.ClampToNow(profile.GiftRewardedVideoLastResetCardADS);

            if (HasPassed(profile.GiftRewardedVideoLastReset, Settings.RewardedVideoResetTimer))
            {
                profile.GiftRewardedVideoLastReset = TimeManager.UtcNow;
                profile.CurGiftRewardedVideoCount = Settings.RewardedVideoCount;
                VideoCountReset.Raise();
            }
            if (HasPassed(profile.GiftRewardedVideoLastResetCardADS, Settings.RewardedVideoResetTimerAddCard))
            {
                profile.GiftRewardedVideoLastResetCardADS = TimeManager.UtcNow;
                profile.CurGiftRewardedVideoCountCardADS = Settings.RewardedVideoCountAddCard;
            }
            yield return Wait.Seconds(CheckInterval);
        }
    }

    /// <summary>
    /// Whether the given number of minutes has passed since the start time. Always true for a new profile, whose start time isn't set.
    /// </summary>
    private static bool HasPassed(DateTime start, int minutes) => TimeManager.UtcNow - start >= TimeSpan.FromMinutes(minutes);
}
