using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Progression;
using Kelthorn.Tutorial;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Tests;

public class TutorialGuideTest
{
    private const string OtherPage = TournamentScreenUI.PageName;

    private readonly List<string> errors = [];
    private StartedGame game = null!;

    [SetUp]
    public void SetUp()
    {
        errors.Clear();
        GameLogger.LogMessageReceived += RecordError;
        game = new();
    }

    [TearDown]
    public void TearDown()
    {
        game.Dispose();
        GameLogger.LogMessageReceived -= RecordError;
    }

    [Test]
    public void TheHandAppearsAfterADelayAndTheGuideLeavesWithItsPage()
    {
        var step = StartStep(FindPlayButton);
        game.Stage.Run(1.8);
        Assert.That((IsVisible<TutorialHand>(), IsVisible<UITooltip>()), Is.EqualTo((false, true)));
        game.Stage.Run(0.4);
        Assert.That(IsVisible<TutorialHand>());
        Assert.That(GetMenuButtons().Select(static menuButton => menuButton.IsInteractable), Is.All.False);
        Assert.That(
            (FindPlayButton()!.Object.Get<Button>()!.IsInteractable, CountEnabledTopBarButtons()), Is.EqualTo((true, 2)),
            "besides the target, only the settings and quit buttons are enabled");

        UiController.ChangeScreen(OtherPage);
        Assert.That(step.Update(), Is.False);
        Assert.That((IsVisible<TutorialHand>(), IsVisible<UITooltip>(), TutorialGuide.Current), Is.EqualTo((false, false, (TutorialGuide?)null)));

        UiController.ChangeScreen(BottomMainUI.PageName);
        Assert.That(GetMenuButtons().Select(static menuButton => menuButton.IsInteractable), Is.All.True);
        Assert.That(step.Update(), Is.False);
        Assert.That(TutorialGuide.Current, Is.Not.Null, "the guide continues when the player returns to its page");
    }

    [Test]
    public void KeysSelectTheTarget()
    {
        StartStep(FindPlayButton);
        game.Stage.Press(KeyCode.Up);
        Assert.That(EventSystem.Current.Selected, Is.EqualTo(FindPlayButton()!.Object));
        game.Stage.Run(3);
        Assert.That(IsVisible<TutorialHand>(), Is.False, "the focus replaces the hand");
    }

    [Test]
    public void ALessonWithoutATargetEndsUnlessAPopupIsOpen()
    {
        var step = StartStep(static () => null);
        OverlayPopupController.I.ShowPopup(OverlayPopupType.Quit);
        game.Stage.Run(8);
        Assert.That((step.Update(), errors.Count), Is.EqualTo((false, 0)));
        OverlayPopupController.I.HideCurrentPopup();
        game.Stage.Run(4.5);
        Assert.That(step.Update(), Is.False);
        game.Stage.Run(1);
        Assert.That((step.Update(), errors.Count), Is.EqualTo((true, 1)));
        Assert.That(TutorialGuide.Current, Is.Null);
    }

    [Test]
    public void TheGuideHidesWhileItsTargetIsScrolledAway()
    {
        UiController.ChangeScreen(OtherPage);
        StartStep(static () => UiController.GetPanel<TournamentScreenUI>(OtherPage)!.BattleButton, OtherPage);
        foreach (var (arena, isVisible) in new[] { (1, true), (5, false), (1, true) })
        {
            game.Stage.Stage.Find<UIRoulette>()!.ScrollToElement(ArenaNumbers.ToSlot(arena));
            game.Stage.Run(1);
            Assert.That(IsVisible<UITooltip>(), Is.EqualTo(isVisible), $"arena {arena}");
        }
    }

    [Test]
    public void TheTooltipCoversNoMenuButton()
    {
        var menuButton = UiController.GetPanel<BottomMainUI>(BottomMainUI.PageName)!.WardrobeButton;
        StartStep(() => menuButton.Rect);
        game.Stage.Run(1);
        var card = Stage.Current.FindAll<UITooltip>().Single().Object.GetInChildren<VerticalLayout>()!.Object.Rect.GetWorldRect();
        Assert.That(card.Width, Is.Positive);
        Assert.That(GetMenuButtons().Where(other => other.Rect.GetWorldRect().Overlaps(card)), Is.Empty);
    }

    private static bool IsVisible<T>() where T : Component => Stage.Current.FindAll<T>().Any(static it => it.Object.IsActive);

    private static RectTransform? FindPlayButton() =>
        UiController.GetPanel(BottomMainUI.PageName)!.Object.GetAllInChildren<Button>().First(PaperControls.IsGold).Rect;

    private static IEnumerable<Button> GetMenuButtons() => UiController.GetPanel(BottomMainUI.PageName)!.Object.GetAllInChildren<Button>()
        .Where(static button => !PaperControls.IsGold(button));

    private static int CountEnabledTopBarButtons() => TopMainUI.I.Object.GetAllInChildren<Button>().Count(static button => button.IsInteractable);

    private static TutorialStep StartStep(Func<RectTransform?> target, string page = BottomMainUI.PageName)
    {
        var step = new TutorialStep(TutorialStepId.step_5_display_tooltip_on_battle_btn, new Lesson(target, page));
        Assert.That(step.Update(), Is.False);
        return step;
    }

    private void RecordError(string text, string line, LogLevel level)
    {
        if (level == LogLevel.Error) errors.Add(line);
    }

    private sealed class Lesson(Func<RectTransform?> target, string page) : TutorialSubStep
    {
        public override TutorialSubStepId Id => TutorialSubStepId.sub_10_begin;

        protected internal override string Page => page;

        public override void StartSubStep(TutorialGuide guide)
        {
            guide.Point(target, "tutorial_play");
            guide.Lock(BottomMainUI.PageName, TopMainUI.PageName);
        }
    }
}
