using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Tutorial;

namespace Kelthorn.Tools.Newcomers;

/// <summary>
/// Reports the tutorial rewards that a newcomer receives during one game. <see cref="RewardTally"/> adds them up over all games.
/// </summary>
internal sealed class TutorialRewards
{
    /// <summary>Start of the output line that lists the rewards in the profile at the beginning of a game.</summary>
    public const string OwnedPrefix = "has ";

    /// <summary>Start of the output line for a reward that the newcomer has just received.</summary>
    public const string ReceivedPrefix = "gets ";

    /// <summary>Tutorial step in which the newcomer enters a name and receives coins.</summary>
    private const int NameStep = (int)TutorialStepId.step_4_show_name_input_popup;

    /// <summary>How many of each reward the newcomer had at the last check.</summary>
    private int[] previousCounts = new int[Names.Count];

    private int lastStep, lastCoins;

    /// <summary>How often the newcomer has received the coins for entering a name.</summary>
    private int coinRewardCount;

    /// <summary>Names of the tutorial rewards, in the order that <see cref="CountRewards"/> uses.</summary>
    public static IReadOnlyList<string> Names { get; } = ["coins", "chest", "gift", "gems"];

    /// <summary>
    /// Returns the output line for the start of a game. Contains the tutorial step, the number of each reward and the number of battles
    /// won.
    /// </summary>
    public string DescribeStart()
    {
        coinRewardCount = ProfileManager.Profile.CurrentTutorStep > NameStep ? 1 : 0;
        CountCoinReward();
        previousCounts = CountRewards();
        return $"{OwnedPrefix}{lastStep} {string.Join(' ', previousCounts)} {ProfileManager.Profile.NumOfWonBattle}";
    }

    /// <summary>Returns an output line for each reward that the newcomer has received since the last check.</summary>
    public IEnumerable<string> FindNewRewards()
    {
        // The newcomer has switched to an older copy of the profile.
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
    /// Counts the coins for entering a name if the newcomer has just received them. They arrive when that tutorial step ends.
    /// </summary>
    private void CountCoinReward()
    {
        int step = ProfileManager.Profile.CurrentTutorStep;
        int coins = ProfileManager.GetResource(ResourceType.Coins);
        if (lastStep == NameStep && step > NameStep && coins > lastCoins) coinRewardCount++;
        lastStep = step;
        lastCoins = coins;
    }

    /// <summary>Returns how many of each reward in <see cref="Names"/> the newcomer has.</summary>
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
