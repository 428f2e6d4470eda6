using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Tutorial;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Tests;

public class FirstLessonsTest
{
    private StartedGame game = null!;

    private static ProfileData Profile => ProfileManager.Profile;

    [TearDown]
    public void End() => game.Dispose();

    /// <summary>He does nothing but what he is led to, and waits for the rest.</summary>
    [TestCase(false)]
    [TestCase(true)]
    public void FromHisFirstArrowsToHisFirstDuel(bool hasKeys)
    {
        game = new(TutorialStepId.step_2_show_first_reward_popup);
        int coins = ProfileManager.GetResource(ResourceType.Coins), gems = ProfileManager.GetResource(ResourceType.Gems);
        Assert.That(FollowUntil(static () => UiController.IsPageShown(VersusScreen.PageName), hasKeys), $"stuck at {(TutorialStepId)Profile.CurrentTutorStep}");
        Assert.That(Profile.QuiverSlots.Select(static slot => slot.ArrowType), Does.Contain(ArrowheadType.Shard));
        Assert.That((Profile.PlayerName, ProfileManager.GetResource(ResourceType.Coins) - coins, ProfileManager.GetResource(ResourceType.Gems) - gems), Is.EqualTo(("Mara", 60, 0)));
    }

    [TestCase(false)]
    [TestCase(true)]
    public void FromHisFirstVictoryToABetterArrow(bool hasKeys)
    {
        game = new(TutorialStepId.step_6_make_user_open_first_gift);
        BotMatch.Prepare(botLevel: 1);
        VersusScreen.ArenaIndex = 1;
        BattleAccount.Open();
        BattleAccount.Settle(isWon: true);
        BottomMainUI.PendingBattleResult = 1;
        UiController.ChangeScreen(BottomMainUI.PageName);
        game.Stage.Run(6);
        Assert.That(FollowUntil(static () => ProfileManager.GetArrowLevel(ArrowheadType.Shard) == 2, hasKeys), $"stuck at {(TutorialStepId)Profile.CurrentTutorStep}");
    }

    private bool FollowUntil(Func<bool> isDone, bool hasKeys)
    {
        for (int i = 0; i < 60 && !isDone(); i++)
        {
            game.Stage.Run(0.5);
            if (UITransitionEffect.I.IsPlaying) continue;
            var selected = EventSystem.Current.Selected;
            if (selected?.Get<TextField>() is not null)
            {
                game.Stage.Run(0.1, new InputEvent.Text("Mara"));
                Press(KeyCode.Enter);
            }
            else if (TutorialGuide.Current?.Target is { } target)
            {
                if (!hasKeys) Click(Find(target));
                else Press(selected?.Transform.IsBelow(target) == true ? KeyCode.Enter : KeyCode.Up);
            }
            else if (UiController.HasPopup || !OverlayPopupController.I.HasNoActivePopup())
            {
                if (hasKeys) Press(KeyCode.Enter);
                else Click(game.Stage.Stage.Screen.Size / 2);
            }
        }
        return isDone();
    }

    private static Vector2 Find(RectTransform target) => Canvas.ToPixels(target.ToWorld(new(target.Rect.Center, 0)));

    private void Click(Vector2 at)
    {
        game.Stage.Run(0.1, new InputEvent.PointerMoved(at), new InputEvent.MouseButton(0, true, at));
        game.Stage.Run(0.1, new InputEvent.MouseButton(0, false, at));
    }

    private void Press(KeyCode key)
    {
        game.Stage.Run(0.1, new InputEvent.Key(key, true));
        game.Stage.Run(0.1, new InputEvent.Key(key, false));
    }
}
