using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Services;

namespace Kelthorn.Progression;

/// <summary>How far the player is, or was, in one season.</summary>
/// <remarks>
/// Rewards go by the level that brings them. Those that only the premium pass has are numbered below 0: the last of them is -1. Each level behind the map has one final
/// reward; these are only counted.
/// </remarks>
public sealed class BpSeasonProfile
{
    /// <summary>When the season began, which tells it from all others.</summary>
    public DateTime StartTimeID { get; set; }

    /// <summary>Within the level.</summary>
    public int Experience { get; set; }

    public int Level { get; set; } = 1;

    public bool IsBattlePassPurchased { get; set; }

    public bool IsPremiumPurchased { get; set; }

    /// <summary>The levels of the rewards that were taken.</summary>
    public List<int> ReceivedBasicRewards { get; set; } = [];

    /// <summary>As above; below 0 are those that only the premium pass has.</summary>
    public List<int> ReceivedPremiumRewards { get; set; } = [];

    public int FinalRewardsReceived { get; set; }

    /// <summary>Null if the game no longer has the season.</summary>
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

    /// <summary>The premium pass holds the basic one.</summary>
    public void SetBattlePassPurchased(bool isPremium)
    {
        IsBattlePassPurchased = true;
        IsPremiumPurchased |= isPremium;
    }

    /// <summary>Needs no pass.</summary>
    public BpRewardState GetBasicRewardState(int level) => level <= 0 ? BpRewardState.NotPurchased : GetState(level, ReceivedBasicRewards);

    public BpRewardState GetPremiumRewardState(int level) =>
        (level < 0 && !IsPremiumPurchased) || !IsBattlePassPurchased ? BpRewardState.NotPurchased : GetState(level, ReceivedPremiumRewards);

    /// <summary>Marks it only: whoever gives the reward books both with <c>RewardLedger</c>.</summary>
    public void SetBasicRewardReceived(int level) => SetReceived(level, ReceivedBasicRewards, isPaid: false);

    public void SetPremiumRewardReceived(int level) => SetReceived(level, ReceivedPremiumRewards, isPaid: true);

    public void AddFinalRewardReceived()
    {
        FinalRewardsReceived++;
        BattlePassProfile.Profile.OnRewardReceived();
    }

    /// <param name="finalLevel">The first behind the map.</param>
    public int GetNotReceivedFinalRewards(int finalLevel) => Level - finalLevel - FinalRewardsReceived + 1;

    /// <summary>Nothing is left to take. What needs a pass or a level that he hasn't doesn't count.</summary>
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

    private BpRewardState GetState(int level, List<int> received) =>
        Level < level ? BpRewardState.NotAchieved : received.Contains(level) ? BpRewardState.Received : BpRewardState.Achieved;

    private void SetReceived(int level, List<int> received, bool isPaid)
    {
        if (received.Contains(level)) return;
        received.Add(level);
        BattlePassProfile.Profile.OnRewardReceived();
        AnalyticsAggregator.LogBpRewardGained(level, isPaid);
    }
}
