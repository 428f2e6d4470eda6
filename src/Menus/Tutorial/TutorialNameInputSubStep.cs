using Kelthorn.Content;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Services;
using Kelthorn.Ui;

namespace Kelthorn.Tutorial;

/// <summary>The player says his name and gets something to begin with.</summary>
public sealed class TutorialNameInputSubStep : TutorialSubStep
{
    public override TutorialSubStepId Id => TutorialSubStepId.sub_9_begin;

    /// <summary>Whoever has his coins has said it.</summary>
    internal static bool HasName => ProfileManager.Profile.IsStartResourcesReceived;

    protected internal override string Page => BottomMainUI.PageName;

    private static IEnumerable<(ResourceType Resource, int Value)> Presents => SettingsProvider.GetStartProfileSettings().Resources.Select(static pair => (pair.Resource, pair.Value));

    public override void StartSubStep(TutorialGuide guide)
    {
        int coins = Presents.Where(static present => present.Resource == ResourceType.Coins).Sum(static present => present.Value);
        guide.ShowPopup(OverlayPopupType.FirstNameInput, (Action<string>)(_ => guide.Complete()), coins);
        guide.Report(AnalyticsEventType.TutorialPlayerNameScreenStart);
    }

    internal static void GiveCoins()
    {
        var profile = ProfileManager.Profile;
        if (profile.IsStartResourcesReceived) return;
        profile.IsStartResourcesReceived = true;
        foreach (var (resource, value) in Presents) ProfileManager.AddResource(resource, value, ResourceGainSource.Tutorial);
        if (OverlayPopupController.I.GetPopup(OverlayPopupType.FirstNameInput) is FirstNameInputOverlayPopup popup) CurrencyManager.I.PlayAddAnimations(Presents, popup.Promise);
        AnalyticsAggregator.LogEvent(AnalyticsEventType.TutorialPlayerNameScreenFinish, ("name", profile.PlayerName));
    }
}
