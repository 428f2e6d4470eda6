using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Services;

namespace Kelthorn.Progression;

/// <summary>The player's progress in one battle pass season.</summary>
/// <remarks>
/// Rewards are identified by their season level. The bonus rewards of the premium pass have negative levels, the last of which is -1.
/// Levels beyond the end of <see cref="BpSeasonSettings.RewardMap"/> all give the same final reward, so only the number of claimed final
/// rewards is stored.
/// </remarks>
public sealed class BpSeasonProfile
{
    /// <summary>Start of the season in the device's time zone. Also serves as the season's ID.</summary>
    public DateTime StartTimeID { get; set; }

    /// <summary>Experience that the player has gained within the current <see cref="Level"/>.</summary>
    public int Experience { get; set; }

    public int Level { get; set; } = 1;

    public bool IsBattlePassPurchased { get; set; }

    public bool IsPremiumPurchased { get; set; }

    /// <summary>Season levels whose basic reward has been claimed.</summary>
    public List<int> ReceivedBasicRewards { get; set; } = [];

    /// <summary>Season levels whose premium reward has been claimed. Negative numbers are bonus rewards of the premium pass.</summary>
    public List<int> ReceivedPremiumRewards { get; set; } = [];

    /// <summary>
    /// Number of final rewards that the player has claimed. Each level beyond <see cref="BpSeasonSettings.RewardMap"/> gives one.
    /// </summary>
    public int FinalRewardsReceived { get; set; }

    /// <summary>Settings of the season, or null if the season has been removed from the game.</summary>
    public BpSeasonSettings? Settings => SettingsProvider.GetBpMainSettings().GetSeasonByStartDate(StartTimeID);

    public void SetDefaultData()
    {
        StartTimeID = DateTime.MinValue;
        Experience = FinalRewardsReceived = 0;
        Level = 1;
        IsBattlePassPurchased = IsPremiumPurchased = false;
        ReceivedBasicRewards = [];
        ReceivedPremiumRewards = [];
    }

    /// <summary>Unlocks the basic or the premium pass for this season. The premium pass includes the basic one.</summary>
    public void SetBattlePassPurchased(bool isPremium)
    {
        IsBattlePassPurchased = true;
        IsPremiumPurchased |= isPremium;
    }

    /// <summary>Returns the state of a level's basic reward, which doesn't require a pass.</summary>
    public BpRewardState GetBasicRewardState(int level) => level <= 0 ? BpRewardState.NotPurchased : GetState(level, ReceivedBasicRewards);

    /// <summary>Returns the state of a level's premium reward, or of a bonus reward if the level is negative.</summary>
    public BpRewardState GetPremiumRewardState(int level) =>
        (level < 0 && !IsPremiumPurchased) || !IsBattlePassPurchased ? BpRewardState.NotPurchased : GetState(level, ReceivedPremiumRewards);

    /// <summary>
    /// Marks a level's basic reward as claimed without granting it. Call this from the payment callback of <c>RewardLedger</c>, so the
    /// claim and the reward are saved together.
    /// </summary>
    public void SetBasicRewardReceived(int level) => SetReceived(level, ReceivedBasicRewards, isPaid: false);

    /// <summary>
    /// Marks a level's premium reward as claimed without granting it. Call this from the payment callback of <c>RewardLedger</c>, so the
    /// claim and the reward are saved together.
    /// </summary>
    public void SetPremiumRewardReceived(int level) => SetReceived(level, ReceivedPremiumRewards, isPaid: true);

    /// <summary>
    /// Marks one more final reward as claimed without granting it. Call this from the payment callback of <c>RewardLedger</c>, so the claim
    /// and the reward are saved together.
    /// </summary>
    public void AddFinalRewardReceived()
    {
        FinalRewardsReceived++;
        BattlePassProfile.Profile.OnRewardReceived();
    }

    /// <summary>Returns the number of final rewards that the player can claim. Zero or less means none.</summary>
    /// <param name="finalLevel">First level that gives a final reward: <see cref="BpSeasonSettings.FinalLevelNum"/>.</param>
    public int GetNotReceivedFinalRewards(int finalLevel) => Level - finalLevel - FinalRewardsReceived + 1;

    /// <summary>
    /// Whether the player has claimed all rewards available to them. Ignores rewards that require a higher level or another pass.
    /// </summary>
    public bool IsAllRewardsCollected()
    {
        if (Settings is not { } settings) return true;
        int bonuses = settings.BonusPremiumRewards.Count;
        return !Enumerable.Range(-bonuses, bonuses).Any(level => GetPremiumRewardState(level) == BpRewardState.Achieved)
            && !Enumerable.Range(1, settings.RewardMapSize).Any(level =>
                GetBasicRewardState(level) == BpRewardState.Achieved || GetPremiumRewardState(level) == BpRewardState.Achieved)
            && GetNotReceivedFinalRewards(settings.FinalLevelNum) < 1;
    }

    public bool IsPastSeason() => Settings is not { } settings || TimeManager.Now >= settings.EndDate;

    private BpRewardState GetState(int level, List<int> received)
    {
        if (Level < level) return BpRewardState.NotAchieved;
        return received.Contains(level) ? BpRewardState.Received : BpRewardState.Achieved;
    }

    private void SetReceived(int level, List<int> received, bool isPaid)
    {
        if (received.Contains(level)) return;
        received.Add(level);
        BattlePassProfile.Profile.OnRewardReceived();
        AnalyticsAggregator.LogBpRewardGained(level, isPaid);
    }
}
