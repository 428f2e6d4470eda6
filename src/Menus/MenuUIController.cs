using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Menus;

/// <summary>Starts the menus: opens the first page, then shows popups for news such as a new version or season.</summary>
public sealed class MenuUIController : UIController<MenuUIController>
{
    /// <summary>Determines which page the menus open first. Set this before loading the scene.</summary>
    public static MenuEntryMode EntryMode { get => BattleHandover.EntryMode; set => BattleHandover.EntryMode = value; }

    protected override void Construct() { }

    protected override void Dispose() { }

    protected override void OnBeforeShow() { }

    protected override void OnStarted()
    {
        UITransitionEffect.I.Hide();
        MultiplayerStuff.End();
        LevelUnlocks.GrantUnlocks();
        OpenFirstPage();

        if (BattleHandover.WasDuelLeft) OverlayPopupController.I.ShowPopup(OverlayPopupType.LeftDuel);
        BattleHandover.WasDuelLeft = false;

        CheckNewVersion(AfterNewVersionCheck);
        ProfileManager.Profile.LastAppVersion = AppState.VersionNumber;
    }

    private static void OpenFirstPage()
    {
        switch (EntryMode)
        {
            case MenuEntryMode.Tournament:
                UiController.ChangeScreen(TournamentScreenUI.PageName);
                ArcherMenuModel.I.SetVisible(false);
                if (BattleHandover.WasFriendDuelCancelled) GameClosedPopup.ShowSoon();
                BattleHandover.WasFriendDuelCancelled = false;
                break;
            case MenuEntryMode.Versus:
                UiController.ChangeScreen(VersusScreen.PageName);
                ArcherMenuModel.I.SetVisible(false);
                break;
            default:
                UiController.Open(TopMainUI.PageName);
                UiController.Open(BottomMainUI.PageName);
                break;
        }
    }

    /// <summary>Shows a popup with a reward if the game has been updated, then calls <paramref name="next"/>.</summary>
    private static void CheckNewVersion(Action next)
    {
        if (ProfileManager.Profile.IsNewVersion && SettingsProvider.GetNewVersionRewardSettings().IsRewardPopup)
            OverlayPopupController.I.ShowPopup(OverlayPopupType.NewVersion, next);
        else next();
    }

    private static void AfterNewVersionCheck()
    {
        bool isStart = SeasonPreview.MayPlayWithMenus;
        SeasonPreview.MayPlayWithMenus = false;
        if (!ProfileManager.IsTutorialCompleted) return;
        if (isStart) BattlePassManager.PlayPreview(NewChestsSystemCheck);
        else NewChestsSystemCheck();
    }

    /// <summary>
    /// Offers to exchange keys and chests left over from an old version of the game. The offer returns every time the menus open, until the
    /// player accepts it.
    /// </summary>
    private static void NewChestsSystemCheck()
    {
        var profile = ProfileManager.Profile;
        if (!profile.ChestProfile.IsKeyExchange) return;

        if (ProfileManager.GetResource(ResourceType.Keys) > 0)
        {
            OverlayPopupController.I.ShowPopup(OverlayPopupType.KeyExchange);
        }
        else if (profile.ChestValues?.Values.Any(static count => count > 0) == true)
        {
            OverlayPopupController.I.ShowPopup(OverlayPopupType.ChestExchange, (ResourceType.Gems, 0));
        }
        else
        {
            profile.ChestProfile.IsKeyExchange = false;
        }
    }
}
