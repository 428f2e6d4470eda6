using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Rewards;

namespace Kelthorn.Tutorial;

/// <summary>What a new player gets to begin with: arrows that he has from the start, coins for his name, and the rest when he knows his way about.</summary>
internal static class StartPresents
{
    public static IEnumerable<ArrowheadType> Arrows => SettingsProvider.GetStartProfileSettings().Arrows.Where(static arrow => arrow != ArrowheadType.Empty);

    public static IEnumerable<(ResourceType Resource, int Value)> Coins => All.Where(static present => present.Resource == ResourceType.Coins);

    public static IEnumerable<(ResourceType Resource, int Value)> Rest => All.Except(Coins);

    private static IEnumerable<(ResourceType Resource, int Value)> All => SettingsProvider.GetStartProfileSettings().Resources.Select(static pair => (pair.Resource, pair.Value));

    /// <summary>Only once, whoever calls it.</summary>
    /// <returns>Whether he has got it now.</returns>
    public static bool GiveRest()
    {
        if (ProfileManager.Profile.IsStartResourcesReceived) return false;
        ProfileManager.Profile.IsStartResourcesReceived = true;
        Give(Rest);
        return true;
    }

    /// <summary>What the lessons ahead would have given, to who skips them.</summary>
    public static void GiveMissing()
    {
        if (ProfileManager.Profile is { IsTutorCompleted: false, CurrentTutorStep: <= (int)TutorialStepId.step_4_show_name_input_popup }) Give(Coins);
        GiveRest();
    }

    private static void Give(IEnumerable<(ResourceType Resource, int Value)> presents)
    {
        foreach (var (resource, value) in presents) ProfileManager.AddResource(resource, value, ResourceGainSource.TutorialResourceReward);
        ProfileManager.AskForSave(withCloud: true);
    }
}
