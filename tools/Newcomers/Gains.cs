using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Tutorial;

namespace Kelthorn.Tools.Newcomers;

/// <summary>Notes what the tutorial gives, so that it can be counted over all games of a newcomer.</summary>
internal sealed class Gains
{
    public const string Has = "has ", Gets = "gets ";

    private const int NameStep = (int)TutorialStepId.step_4_show_name_input_popup;

    private int[] had = new int[Names.Count];
    private int lastStep, lastCoins, timesPaid;

    public static IReadOnlyList<string> Names { get; } = ["coins", "chest", "parcel", "gems"];

    /// <summary>What there was when the game began, after the step's number; last how often he had won.</summary>
    public string DescribeStart()
    {
        timesPaid = ProfileManager.Profile.CurrentTutorStep > NameStep ? 1 : 0;
        NoteCoins();
        had = Count();
        return $"{Has}{lastStep} {string.Join(' ', had)} {ProfileManager.Profile.NumOfWonBattle}";
    }

    /// <summary>What is new since the last call.</summary>
    public IEnumerable<string> Look()
    {
        if (ProfileManager.Profile.CurrentTutorStep < lastStep)             // he has taken an older copy
        {
            yield return DescribeStart();
            yield break;
        }
        NoteCoins();
        int[] now = Count();
        var before = had;
        had = now;
        for (int i = 0; i < now.Length; i++)
            for (int more = before[i]; more < now[i]; more++) yield return $"{Gets}{i} {lastStep}";
    }

    /// <summary>He is paid for his name, in the moment in which that step ends.</summary>
    private void NoteCoins()
    {
        int step = ProfileManager.Profile.CurrentTutorStep, coins = ProfileManager.GetResource(ResourceType.Coins);
        if (lastStep == NameStep && step > NameStep && coins > lastCoins) timesPaid++;
        (lastStep, lastCoins) = (step, coins);
    }

    private int[] Count()
    {
        var profile = ProfileManager.Profile;
        return
        [
            timesPaid,
            ChestProfile.GetChestValue(ChestType.Chest_tutor),
            profile.GiftParams.Count(static gift => gift.Name == nameof(GiftType.Gift_tutor)) + profile.NewGifts.Count(static gift => gift.Name == nameof(GiftType.Gift_tutor)),
            profile.IsStartResourcesReceived ? 1 : 0,
        ];
    }
}
