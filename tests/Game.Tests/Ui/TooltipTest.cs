using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Tests;

[NonParallelizable]
internal sealed class TooltipTest
{
    private static readonly Area screen = new(0, 0, 1920, 1080);

    private PageStage stage = null!;

    [SetUp]
    public void Open()
    {
        ProfileManager.CreateEmptyProfile();
        ProfileManager.Profile.IsTutorCompleted = true;
        stage = new PageStage();
    }

    [TearDown]
    public void Close() => stage.Dispose();

    [TestCase(960, 540, TooltipDirection.Top, TooltipDirection.Top)]
    [TestCase(960, 540, TooltipDirection.Left, TooltipDirection.Left)]
    [TestCase(960, 60, TooltipDirection.Top, TooltipDirection.Bottom)]
    [TestCase(960, 1020, TooltipDirection.Bottom, TooltipDirection.Top)]
    [TestCase(1860, 540, TooltipDirection.Left, TooltipDirection.Right)]
    [TestCase(60, 540, TooltipDirection.Right, TooltipDirection.Left)]
    [TestCase(40, 540, TooltipDirection.Top, TooltipDirection.Top)]
    [TestCase(1900, 1060, TooltipDirection.Bottom, TooltipDirection.Top)]
    public void ATooltipFitsOnTheScreenWithoutCoveringItsTarget(float x, float y, TooltipDirection preferred, TooltipDirection expected)
    {
        var target = Area.Around(new(x, y), new(60));

        var (card, tip) = TooltipLayout.Find(screen, target, new(400, 200), preferred, 0.5f);

        Assert.Multiple(() =>
        {
            Assert.That(screen.Contains(card), $"{card}");
            Assert.That(card.Overlaps(target), Is.False, "the tooltip covers its target");
            Assert.That(tip, Is.EqualTo(expected switch
            {
                TooltipDirection.Top => new Vector2(x, target.Bottom),
                TooltipDirection.Bottom => new Vector2(x, target.Top),
                TooltipDirection.Left => new Vector2(target.Right, y),
                _ => new Vector2(target.Left, y),
            }));
        });
    }

    [Test]
    public void TheTailIsAtTheRequestedPosition()
    {
        var (card, tip) = TooltipLayout.Find(screen, Area.Around(new(960, 540), default), new(400, 200), TooltipDirection.Top, 0.25f);

        Assert.That((card.Center.X - tip.X, card.Left + 100), Is.EqualTo((100, tip.X)));
    }

    [TestCase(TooltipCloseMode.NoTimer, false)]
    [TestCase(TooltipCloseMode.TimerOrClick, false)]
    [TestCase(TooltipCloseMode.Timer, true)]
    [TestCase(TooltipCloseMode.Permanent, true)]
    public void KeyPressesAndPopupsCloseTooltips(TooltipCloseMode mode, bool stays)
    {
        UITooltipManager.I.ShowTooltip(AddSpot(mode).Id);
        stage.Time.Press(KeyCode.Q);
        stage.Time.Run(0.3);
        Assert.That(IsShown, Is.EqualTo(stays));

        UiController.Open(PageStage.Outer);
        stage.Time.Frame();
        Assert.That(IsShown, Is.False, "opening a popup closes all tooltips");
    }

    [Test]
    public void AClickThatClosesABlockingTooltipHasNoOtherEffect()
    {
        UITooltipManager.I.ShowTooltip(AddSpot(TooltipCloseMode.Blocker).Id);

        stage.Time.Click(stage.ButtonOf(PageStage.Home).Rect);
        stage.Time.Run(0.3);
        Assert.That((IsShown, stage.Clicks[PageStage.Home]), Is.EqualTo((false, 0)));

        stage.Time.Click(stage.ButtonOf(PageStage.Home).Rect);
        Assert.That(stage.Clicks[PageStage.Home], Is.EqualTo(1));
    }

    [Test]
    public void ATooltipClosesWhenItsTimeIsUp()
    {
        UITooltipManager.I.ShowTooltip(AddSpot(TooltipCloseMode.NoTimer).Id, TooltipCloseMode.Timer, 3);
        stage.Time.Run(2.8);
        Assert.That(IsShown);
        stage.Time.Run(0.6);
        Assert.That(IsShown, Is.False);
    }

    [Test]
    public void AHintAppearsOnTheFirstVisitAndThenOnEveryThird()
    {
        bool isConditionMet = true;
        AddHint(() => isConditionMet);

        Assert.That(VisitShop(7), Is.EqualTo(new[] { true, false, false, true, false, false, true }));
        isConditionMet = false;
        Assert.That(VisitShop(1), Is.EqualTo(new[] { false }));
        isConditionMet = true;
        Assert.That(VisitShop(3), Is.EqualTo(new[] { false, false, true }), "the counter starts again");
    }

    [Test]
    public void RecreatingThePageDoesNotRepeatAHint()
    {
        AddHint(static () => true);
        Assert.That(VisitShop(1), Is.EqualTo(new[] { true }));
        Stage.Current.Find<ConditionTooltipListener>()!.Object.DestroyNow();
        AddHint(static () => true);
        Assert.That(VisitShop(3), Is.EqualTo(new[] { false, false, true }));
    }

    [Test]
    public void AHintWaitsUntilThePopupIsClosed()
    {
        AddHint(static () => true);
        UiController.ChangeScreen(PageStage.Shop);
        OverlayPopupController.I.ShowPopup(OverlayPopupType.Feedback);
        stage.Time.Run(2);
        Assert.That(IsShown, Is.False);

        OverlayPopupController.I.HideCurrentPopup();
        UiController.ChangeScreen(PageStage.Home);
        Assert.That(VisitShop(1), Is.EqualTo(new[] { true }));
    }

    private static bool IsShown => Stage.Current.Find<UITooltip>() is not null;

    private static UITooltipSpot AddSpot(TooltipCloseMode mode) =>
        new SceneObject("Spot", UIManager.I.Transform).Add(new UITooltipSpot { Content = TooltipContents.Key("lbl_ok"), ClosingType = mode });

    private static void AddHint(Func<bool> condition) => new SceneObject("Hint", UIManager.I.Transform).Add(new ConditionTooltipListener
    {
        Condition = TooltipCondition.AnyGiftIsReady, Screen = PageStage.Shop, ScreenToShow = 3, CheckCondition = condition,
    });

    /// <summary>Visits the shop the given number of times. Returns for each visit whether a hint appeared.</summary>
    private bool[] VisitShop(int times) => [.. Enumerable.Range(0, times).Select(_ =>
    {
        UiController.ChangeScreen(PageStage.Shop);
        stage.Time.Run(1.5);
        bool hasAppeared = IsShown;
        UiController.ChangeScreen(PageStage.Home);
        stage.Time.Run(0.2);
        return hasAppeared;
    })];
}
