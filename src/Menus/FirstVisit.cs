using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Services;
using Kelthorn.Ui;

namespace Kelthorn.Menus;

/// <summary>Welcomes a new player: he says his name and gets something to begin with.</summary>
internal static class FirstVisit
{
    private static IEnumerable<(ResourceType Resource, int Value)> Presents => SettingsProvider.GetStartProfileSettings().Resources.Select(static pair => (pair.Resource, pair.Value));

    public static void Begin()
    {
        int coins = Presents.Where(static present => present.Resource == ResourceType.Coins).Sum(static present => present.Value);
        AnalyticsAggregator.LogEvent(AnalyticsEventType.TutorialPlayerNameScreenStart);
        OverlayPopupController.I.ShowPopup(OverlayPopupType.FirstNameInput, (Action<string>)Welcome, coins);
    }

    private static void Welcome(string name)
    {
        if (ProfileManager.Profile.IsTutorCompleted) return;
        AnalyticsAggregator.LogEvent(AnalyticsEventType.TutorialPlayerNameScreenFinish, ("name", name));
        foreach (var (resource, value) in Presents) ProfileManager.AddResource(resource, value, ResourceGainSource.Tutorial);
        if (OverlayPopupController.I.GetPopup(OverlayPopupType.FirstNameInput) is FirstNameInputOverlayPopup popup) CurrencyManager.I.PlayAddAnimations(Presents, popup.Promise);
        ProfileManager.Profile.IsStartResourcesReceived = true;
        ProfileManager.CompleteTutorial();
        SaveProvider.Save(withCloud: true);
    }
}
