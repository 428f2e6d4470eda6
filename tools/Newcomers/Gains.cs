using Kelthorn.Profile;
using Kelthorn.Rewards;

namespace Kelthorn.Tools.Newcomers;

/// <summary>Notes what the tutorial gives, so that it can be counted over all games of a newcomer.</summary>
internal sealed class Gains
{
    public const string Has = "has ", Gets = "gets ";

    private int[] had = new int[Names.Count];

    public static IReadOnlyList<string> Names { get; } = ["coins", "chest", "parcel"];

    /// <summary>What there was when the game began, after the step's number.</summary>
    public string DescribeStart()
    {
        had = Count();
        return $"{Has}{ProfileManager.Profile.CurrentTutorStep} {string.Join(' ', had)}";
    }

    /// <summary>What is new since the last call.</summary>
    public IEnumerable<string> Look()
    {
        int[] now = Count();
        var before = had;
        had = now;
        for (int i = 0; i < now.Length; i++)
            for (int more = before[i]; more < now[i]; more++) yield return $"{Gets}{i} {ProfileManager.Profile.CurrentTutorStep}";
    }

    private static int[] Count()
    {
        var profile = ProfileManager.Profile;
        return
        [
            profile.IsStartResourcesReceived ? 1 : 0,
            ChestProfile.GetChestValue(ChestType.Chest_tutor),
            profile.GiftParams.Count(static gift => gift.Name == nameof(GiftType.Gift_tutor)) + profile.NewGifts.Count(static gift => gift.Name == nameof(GiftType.Gift_tutor)),
        ];
    }
}
