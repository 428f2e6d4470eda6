using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Menus;

/// <summary>Runs the menus: opens what the player comes for, and tells him what has changed since he was here.</summary>
public sealed class MenuUIController : UIController<MenuUIController>
{
    /// <summary>Who loads the scene sets it before.</summary>
    public static MenuEntryMode EntryMode { get => BattleHandover.EntryMode; set => BattleHandover.EntryMode = value; }

    protected override void Construct() { }

    protected override void Dispose() { }

    protected override void OnBeforeShow() { }

    protected override void OnStarted()
    {
        UITransitionEffect.I.Hide();
        MultiplayerStuff.End();
        LevelUnlocks.Refresh();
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
                if (BattleHandover.HasFriendGone) GameClosedPopup.ShowSoon();
                BattleHandover.HasFriendGone = false;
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

    /// <summary>After an update the player finds a present.</summary>
    private static void CheckNewVersion(Action next)
    {
        if (ProfileManager.Profile.IsNewVersion && SettingsProvider.GetNewVersionRewardSettings().IsRewardPopup)
            OverlayPopupController.I.ShowPopup(OverlayPopupType.NewVersion, next);
        else next();
    }

    private static void AfterNewVersionCheck()
    {
        bool isStart = SeasonPreview.ComesWithMenus;
        SeasonPreview.ComesWithMenus = false;
        if (!ProfileManager.IsTutorialCompleted) return;
        if (isStart) BattlePassManager.PlayPreview(NewChestsSystemCheck);
        else NewChestsSystemCheck();
    }

    /// <summary>Keys and chests from before there were gifts are exchanged. It comes up at every visit until the player has done it.</summary>
    private static void NewChestsSystemCheck()
    {
        var profile = ProfileManager.Profile;
        if (!profile.ChestProfile.IsKeyExchange) return;
        if (ProfileManager.GetResource(ResourceType.Keys) > 0) OverlayPopupController.I.ShowPopup(OverlayPopupType.KeyExchange);
        else if (profile.ChestValues?.Values.Any(static count => count > 0) == true) OverlayPopupController.I.ShowPopup(OverlayPopupType.ChestExchange, (ResourceType.Gems, 0));
        else profile.ChestProfile.IsKeyExchange = false;
    }
}
