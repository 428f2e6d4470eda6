using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Tutorial;

namespace Kelthorn.Tools.Newcomers;

/// <summary>
/// Reports the tutorial rewards that a simulated player receives during one session. <see cref="RewardTally"/> adds them up across all
/// sessions.
/// </summary>
internal sealed class TutorialRewards
{
    /// <summary>Prefix of the output line that lists the rewards already in the profile at the start of a session.</summary>
    public const string OwnedPrefix = "has ";

    /// <summary>Prefix of each output line that reports a newly received reward.</summary>
    public const string ReceivedPrefix = "gets ";

    /// <summary>Tutorial step in which the player enters a name and receives coins.</summary>
    private const int NameStep = (int)TutorialStepId.step_4_show_name_input_popup;

    /// <summary>Count of each reward at the previous check, in the order of <see cref="Names"/>.</summary>
    private int[] previousCounts = new int[Names.Count];

    private int lastStep, lastCoins;

    /// <summary>Number of times the player has received the coins for entering a name.</summary>
    private int coinRewardCount;

    /// <summary>Names of the tutorial rewards, in the order returned by <see cref="CountRewards"/>.</summary>
    public static IReadOnlyList<string> Names { get; } = ["coins", "chest", "gift", "gems"];

    /// <summary>
    /// Counts the rewards in the profile, as the baseline for <see cref="FindNewRewards"/>. Returns an output line with the tutorial step,
    /// the count of each reward and the number of battles won.
    /// </summary>
    public string DescribeStart()
    {
        coinRewardCount = ProfileManager.Profile.CurrentTutorStep > NameStep ? 1 : 0;
        CountCoinReward();
        previousCounts = CountRewards();
        return $"{OwnedPrefix}{lastStep} {string.Join(' ', previousCounts)} {ProfileManager.Profile.NumOfWonBattle}";
    }

    /// <summary>Returns an output line for each reward received since the previous check.</summary>
    public IEnumerable<string> FindNewRewards()
    {
        // The player has switched to an older copy of the profile.
        if (ProfileManager.Profile.CurrentTutorStep < lastStep)
        {
            yield return DescribeStart();
            yield break;
        }

        CountCoinReward();
        int[] now = CountRewards();
        var before = previousCounts;
        previousCounts = now;
        for (int i = 0; i < now.Length; i++)
            for (int more = before[i]; more < now[i]; more++) yield return $"{ReceivedPrefix}{i} {lastStep}";
    }

    /// <summary>
    /// Increments <see cref="coinRewardCount"/> if the player has just received the coins for entering a name. They arrive when that
    /// tutorial step ends.
    /// </summary>
    private void CountCoinReward()
    {
        int step = ProfileManager.Profile.CurrentTutorStep;
        int coins = ProfileManager.GetResource(ResourceType.Coins);
        if (lastStep == NameStep && step > NameStep && coins > lastCoins) coinRewardCount++;
        lastStep = step;
        lastCoins = coins;
    }

    /// <summary>Returns how many of each reward the player has, in the order of <see cref="Names"/>.</summary>
    private int[] CountRewards()
    {
        var profile = ProfileManager.Profile;
        return
        [
            coinRewardCount,
            ChestProfile.GetChestValue(ChestType.Chest_tutor),
            profile.GiftParams.Count(static gift => gift.Name == nameof(GiftType.Gift_tutor))
                + profile.NewGifts.Count(static gift => gift.Name == nameof(GiftType.Gift_tutor)),
            profile.IsStartResourcesReceived ? 1 : 0,
        ];
    }
}
