using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Rewards;

namespace Kelthorn.Tutorial;

/// <summary>
/// Presents for new players: special arrows from the start, coins for entering a name, and more resources towards the end of the tutorial.
/// </summary>
internal static class StartPresents
{
    public static IEnumerable<ArrowheadType> Arrows => SettingsProvider.GetStartProfileSettings().Arrows.Where(static arrow => arrow != ArrowheadType.Empty);

    public static IEnumerable<(ResourceType Resource, int Value)> Coins => AllResources.Where(static present => present.Resource == ResourceType.Coins);

    public static IEnumerable<(ResourceType Resource, int Value)> OtherResources => AllResources.Except(Coins);

    private static IEnumerable<(ResourceType Resource, int Value)> AllResources =>
        SettingsProvider.GetStartProfileSettings().Resources.Select(static pair => (pair.Resource, pair.Value));

    /// <summary>
    /// Grants all starting resources except coins. Returns false without granting anything if the player has already received them.
    /// </summary>
    public static bool GiveOtherResources()
    {
        if (ProfileManager.Profile.IsStartResourcesReceived) return false;
        ProfileManager.Profile.IsStartResourcesReceived = true;
        Give(OtherResources);
        return true;
    }

    /// <summary>Grants the starting resources that the player hasn't received yet. Used when the tutorial is skipped.</summary>
    public static void GiveMissingResources()
    {
        bool isMissingCoins = ProfileManager.Profile is { IsTutorCompleted: false, CurrentTutorStep: <= (int)TutorialStepId.step_4_show_name_input_popup };
        if (isMissingCoins) Give(Coins);
        GiveOtherResources();
    }

    private static void Give(IEnumerable<(ResourceType Resource, int Value)> presents)
    {
        foreach (var (resource, value) in presents) ProfileManager.AddResource(resource, value, ResourceGainSource.TutorialResourceReward);
        ProfileManager.AskForSave(withCloud: true);
    }
}
