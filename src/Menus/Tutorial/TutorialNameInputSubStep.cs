using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Services;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Tutorial;

/// <summary>Asks the player to enter a name, in return for coins.</summary>
public sealed class TutorialNameInputSubStep : TutorialSubStep
{
    public override TutorialSubStepId Id => TutorialSubStepId.sub_9_begin;

    public override bool IsNow => UiController.IsPageShown(TournamentScreenUI.PageName) || base.IsNow;

    protected internal override string Page => BottomMainUI.PageName;

    private static int CoinCount => StartPresents.Coins.Sum(static present => present.Value);

    public override void StartSubStep(TutorialGuide guide)
    {
        guide.ShowPopup(OverlayPopupType.FirstNameInput, (Action<string>)(_ => guide.Complete()), CoinCount);
        guide.Report(AnalyticsEventType.TutorialPlayerNameScreenStart);
    }

    /// <summary>
    /// Grants the coins for entering a name and shows them in a popup. When the popup closes, the coins fly to the coin counter.
    /// </summary>
    internal static void GiveCoins()
    {
        var present = new ResourceRewardData(ResourceType.Coins, CoinCount, RarityType.Normal) { Source = ResourceGainSource.Tutorial };
        present.Grant();
        AnalyticsAggregator.LogEvent(AnalyticsEventType.TutorialPlayerNameScreenFinish, ("name", ProfileManager.Profile.PlayerName));

        if (UiController.GetPanel<QuestsRewardPopup>(QuestsRewardPopup.PageName) is not { } popup) return;

        string amount = RewardFace.PrizeOf(present).Label;
        QuestsRewardPopup.Init(
            Sprites.Get(present.Icon), present.TypeText, amount,
            onClosed: () => CurrencyManager.I.PlayAddAnimation(present.Item, popup.PicturePosition, present.Count));
        UiController.Open(QuestsRewardPopup.PageName);
    }
}
