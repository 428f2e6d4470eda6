using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Progression;

/// <summary>The battle pass page, with the rewards and quests of the current season, and unclaimed rewards from earlier seasons.</summary>
public sealed class BattlePassScreen : UiScreen
{
    public const string PageName = "BattlePassScreen";

    private const float RulesDelay = 0.5f;

    private readonly BpSeasonNavigation navigation;
    private readonly BpPurchaseAnimation purchaseAnimation;
    private bool isRevealing;

    private BattlePassScreen(BpSeasonNavigation navigation, BpPurchaseAnimation purchaseAnimation) =>
        (this.navigation, this.purchaseAnimation) = (navigation, purchaseAnimation);

    public override string ScreenName => PageName;

    public static void Build(PageMaker make, UiController pages)
    {
        var page = PageMaker.Screen(pages, PageName);
        make.TopBar(page, "lbl_pass", CloseScreen);         // only visible if the season ends and no other can be shown
        var navigation = BpSeasonNavigation.Build(page);
        page.Object.Add(new BattlePassScreen(navigation, BpPurchaseAnimation.Build(make, page)));
    }

    public static void CloseScreen() => UITransitionEffect.I.PlayTransition(UiController.BackScreen);

    public static void GoToQuests() => UITransitionEffect.I.PlayTransition(static () =>
    {
        UiController.ChangeScreen(PageName);
        UiController.GetPanel<BattlePassScreen>(PageName)?.navigation.ShowQuests();
    });

    public override void OnOpen()
    {
        base.OnOpen();
        navigation.Init();
        BattlePassManager.PlayPreview();
    }

    public override void OnClose()
    {
        base.OnClose();
        QuestManager.IsAnyQuestReached = false;
    }

    /// <summary>
    /// Plays an animation of experience icons flying to the header's experience bar. The start position is in canvas world space.
    /// </summary>
    public void FlyExpToHeader(Vector3 from, int amount) => navigation.CurrentHeader?.FlyExp(from, amount);

    protected override void OnEnabled() => BattlePassProfile.BattlePassPurchased += OnBattlePassPurchased;

    protected override void OnDisabled()
    {
        BattlePassProfile.BattlePassPurchased -= OnBattlePassPurchased;
        EndReveal();
    }

    private void OnBattlePassPurchased(bool isPremium, bool isBasePurchased) => StartRoutine(PurchaseRevealRoutine(isPremium, isBasePurchased));

    private IEnumerator PurchaseRevealRoutine(bool isPremium, bool isBasePurchased)
    {
        if (navigation.CurrentRewardMap is not { } map || navigation.CurrentHeader is not { } header) yield break;
        BeginReveal();

        header.Tabs.SetTabImmediately(0);
        navigation.ShowTab(0);
        map.ScrollToBarLevel();
        yield return null;
        yield return purchaseAnimation.Show(isPremium, isBasePurchased);

        // If the season has ended in the meantime, its map no longer exists.
        var reveal = map.IsRunning ? map.StartRoutine(map.PlayPurchaseReveal(isPremium, header)) : null;
        while (reveal is { IsRunning: true }) yield return null;

        EndReveal();
        if (!SaveProvider.IsBpInfoPopupShown()) BpInfoPopup.OpenDelay(RulesDelay);
    }

    /// <summary>Blocks all input while the page shows what the purchase has unlocked.</summary>
    private void BeginReveal()
    {
        isRevealing = UIHardBackManager.I.IsBlocked = true;
        UIManager.SetRaycasterEnabled(false);
    }

    private void EndReveal()
    {
        if (!isRevealing) return;
        isRevealing = false;
        if (UIHardBackManager.Exists) UIHardBackManager.I.IsBlocked = false;
        UIManager.SetRaycasterEnabled(true);
    }
}
