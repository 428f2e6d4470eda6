namespace Kelthorn.Progression;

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

    public void SetDefaultData()
    {
        StartTimeID = DateTime.MinValue;
        Experience = FinalRewardsReceived = 0;
        Level = 1;
        IsBattlePassPurchased = IsPremiumPurchased = false;
        ReceivedBasicRewards = [];
        ReceivedPremiumRewards = [];
    }
}
