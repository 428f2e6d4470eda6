using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Tutorial;
using Kelthorn.Ui;
using Tamsel.UI;
using Device = Kelthorn.Tests.HomePageTutorialTest.Device;

namespace Kelthorn.Tests;

public class FirstLessonsTest
{
    private const int ButtonA = 0, PadUp = 11;

    private StartedGame game = null!;

    private static ProfileData Profile => ProfileManager.Profile;

    [TearDown]
    public void End() => game.Dispose();

    /// <summary>The player only uses the controls that the tutorial points at, and otherwise waits.</summary>
    [TestCase(Device.Mouse)]
    [TestCase(Device.Keys)]
    [TestCase(Device.Pad)]
    public void TheTutorialLeadsFromTheFirstArrowsToTheFirstDuel(Device device)
    {
        game = new(TutorialStepId.step_2_show_first_reward_popup);
        int coins = ProfileManager.GetResource(ResourceType.Coins), gems = ProfileManager.GetResource(ResourceType.Gems);
        Assert.That(
            FollowTutorialUntil(static () => UiController.IsPageShown(VersusScreen.PageName), device),
            $"stuck at {(TutorialStepId)Profile.CurrentTutorStep}");
        Assert.That(Profile.QuiverSlots.Select(static slot => slot.ArrowType), Does.Contain(ArrowheadType.Shard));
        Assert.That(
            (PlayerNames.Accepts(Profile.PlayerName), device == Device.Pad || Profile.PlayerName == "Mara"), Is.EqualTo((true, true)),
            Profile.PlayerName);
        Assert.That((ProfileManager.GetResource(ResourceType.Coins) - coins, ProfileManager.GetResource(ResourceType.Gems) - gems), Is.EqualTo((60, 0)));
    }

    [TestCase(Device.Mouse)]
    [TestCase(Device.Keys)]
    [TestCase(Device.Pad)]
    public void TheTutorialLeadsFromTheFirstVictoryToAnArrowUpgrade(Device device)
    {
        game = new(TutorialStepId.step_6_make_user_open_first_gift);
        BotMatch.Prepare(botLevel: 1);
        VersusScreen.ArenaIndex = 1;
        BattleLedger.Begin();
        BattleLedger.Settle(isWon: true);
        BottomMainUI.PendingBattleResult = 1;
        UiController.ChangeScreen(BottomMainUI.PageName);

        game.Stage.Run(6);
        Assert.That(
            FollowTutorialUntil(
                static () => TutorialGuide.Current?.Target is { } target
                    && target == UiController.GetPanel<BottomMainUI>(BottomMainUI.PageName)?.FirstGift?.Object.Rect,
                device),
            "the tutorial doesn't point at the first gift");
        Assert.That(
            FollowTutorialUntil(static () => ProfileManager.GetArrowLevel(ArrowheadType.Shard) == 2, device),
            $"stuck at {(TutorialStepId)Profile.CurrentTutorStep}");
    }

    /// <summary>Follows the tutorial's instructions until a condition is true. Returns false if this takes too long.</summary>
    private bool FollowTutorialUntil(Func<bool> isDone, Device device)
    {
        for (int i = 0; i < 60; i++)
        {
            game.Stage.Run(0.5);
            if (isDone()) return true;
            if (UITransitionEffect.I.IsPlaying) continue;

            var selected = EventSystem.Current.Selected;
            if (device != Device.Pad && selected?.Get<TextField>() is not null)
            {
                game.Stage.Run(0.1, new InputEvent.Text("Mara"));
                game.Stage.Press(KeyCode.Enter);
            }
            else if (TutorialGuide.Current?.Target is { } target)
            {
                if (device == Device.Mouse) game.Stage.Click(target);
                else ConfirmOrMoveUp(selected?.Transform.IsWithin(target) == true);
            }
            else if (UiController.HasPopup || !OverlayPopupController.I.HasNoActivePopup())
            {
                if (device != Device.Mouse) ConfirmOrMoveUp(true);
                else game.Stage.Click(game.Stage.Stage.Screen.Size / 2);
            }
        }
        return false;

        void ConfirmOrMoveUp(bool isSelected)
        {
            if (device == Device.Keys) game.Stage.Press(isSelected ? KeyCode.Enter : KeyCode.Up);
            else game.Stage.PressPad(isSelected ? ButtonA : PadUp);
        }
    }
}
