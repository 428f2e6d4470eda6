using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Tamsel.UI;

namespace Kelthorn.Tests;

/// <summary>
/// Whatever the player does on the quiver page, each of their arrows must be either in the quiver or in the list beside it.
/// </summary>
public class QuiverScreenTest
{
    /// <summary>Time that the page's animations take, in seconds.</summary>
    private const double UntilSettled = 0.6;

    private static readonly ArrowheadType[] owned =
        [ArrowheadType.Fire, ArrowheadType.Ice, ArrowheadType.Bomb, ArrowheadType.Sword, ArrowheadType.Arc, ArrowheadType.Tesla, ArrowheadType.Laser];

    private StartedGame game = null!;
    private int saves;
    private bool hasPad, hasFinger;

    private static ArrowheadType[] Quiver =>
        [.. ProfileManager.Profile.QuiverSlots.Where(static slot => slot.SlotType != QuiverSlotType.Random).Select(static slot => slot.ArrowType)];

    private static ArrowheadType? Selected => EventSystem.Current.Selected?.Get<ArrowQuiverPanel>()?.Arrow;

    private IEnumerable<QuiverSlot> Places => game.Stage.Stage.FindAll<QuiverSlot>();

    private IEnumerable<ArrowQuiverPanel> Cards => game.Stage.Stage.FindAll<ArrowQuiverPanel>().Where(static card => !card.IsLocked);

    [SetUp]
    public void Start()
    {
        (game, saves, hasPad, hasFinger) = (new(), 0, false, false);
        var profile = ProfileManager.Profile;
        foreach (var arrow in profile.ArrowLevels.Keys.ToArray()) profile.ArrowLevels[arrow] = 0;
        foreach (var arrow in owned) profile.ArrowLevels[arrow] = 1;
        profile.QuiverSlots =
        [
            new(ArrowheadType.Fire, QuiverSlotType.Normal), new(ArrowheadType.Sword, QuiverSlotType.Rare), new(ArrowheadType.Arc, QuiverSlotType.Rare),
        ];
        UiController.ChangeScreen(QuiverScreen.PageName);
        game.Stage.Run(UntilSettled);
        ProfileManager.SaveWanted += CountSave;
    }

    [TearDown]
    public void End()
    {
        ProfileManager.SaveWanted -= CountSave;
        game.Dispose();
    }

    [TestCase(
        ArrowheadType.Ice, QuiverSlotType.Normal, 1,
        new[] { ArrowheadType.Fire, ArrowheadType.Ice, ArrowheadType.Sword, ArrowheadType.Arc }, TestName = "Into a free slot")]
    [TestCase(
        ArrowheadType.Tesla, QuiverSlotType.Rare, 1,
        new[] { ArrowheadType.Fire, ArrowheadType.Sword, ArrowheadType.Tesla }, TestName = "In place of another arrow")]
    [TestCase(
        ArrowheadType.Laser, QuiverSlotType.Rare, 0,
        new[] { ArrowheadType.Fire, ArrowheadType.Sword, ArrowheadType.Arc }, TestName = "Not into a slot that doesn't fit")]
    [TestCase(
        ArrowheadType.Sword, QuiverSlotType.Rare, 1,
        new[] { ArrowheadType.Fire, ArrowheadType.Sword }, TestName = "From one slot to another")]
    [TestCase(
        ArrowheadType.Sword, QuiverSlotType.Epic, 0,
        new[] { ArrowheadType.Fire, ArrowheadType.Sword, ArrowheadType.Arc }, TestName = "Back from a slot that doesn't fit")]
    public void ACarriedArrowIsSavedWhereItWasLetGo(ArrowheadType arrow, QuiverSlotType kind, int place, ArrowheadType[] expected)
    {
        Take(arrow);
        Release(Canvas.MiddleOf(Places.Where(slot => slot.Kind == kind).OrderBy(static slot => slot.Turn).ElementAt(place).Object.Rect));
        Assert.That(Quiver, Is.EqualTo(expected));
        Assert.That(saves, Is.EqualTo(place == 0 ? 0 : 1));
        EachArrowIsInOnePlace();
    }

    [TestCase(false)]
    [TestCase(true, TestName = "A finger drags an arrow out of the quiver")]
    public void AnArrowThatIsDraggedOutOfTheQuiverLiesBesideIt(bool isFinger)
    {
        hasFinger = isFinger;
        Take(ArrowheadType.Fire);
        Release(Canvas.MiddleOf(Cards.First(static card => card.Arrow == ArrowheadType.Ice).Object.Rect));
        Assert.That(Quiver, Does.Not.Contain(ArrowheadType.Fire));
        EachArrowIsInOnePlace();
    }

    [TestCase(ArrowheadType.Ice, false)]
    [TestCase(ArrowheadType.Ice, true)]
    [TestCase(ArrowheadType.Sword, false)]
    [TestCase(ArrowheadType.Sword, true)]
    public void AnUnfinishedDragPutsTheArrowBack(ArrowheadType arrow, bool leaves)
    {
        var before = Quiver;
        Take(arrow);
        if (leaves)
        {
            UiController.ChangeScreen(BottomMainUI.PageName);
            game.Stage.Run(UntilSettled);
            Release(game.Stage.Stage.Screen.Size / 2);
            UiController.ChangeScreen(QuiverScreen.PageName);
        }
        else game.Stage.Stage.TellFocus(false);

        game.Stage.Run(UntilSettled);
        Assert.That((Quiver, saves), Is.EqualTo((before, 0)));
        EachArrowIsInOnePlace();

        Take(arrow);
        Assert.That(game.Stage.Stage.FindAll<ArrowDragIcon>().Single().Arrow, Is.EqualTo(arrow), "the arrow can be dragged again");
    }

    [Test]
    public void OnlyAFilledPlaceGivesItsArrowBack()
    {
        var place = Places.First(static slot => slot.Arrow == ArrowheadType.Fire);
        for (int press = 0; press < 2; press++)
        {
            Click(place.Object.Rect);
            Assert.That(Quiver, Is.EqualTo(new[] { ArrowheadType.Sword, ArrowheadType.Arc }));
            EachArrowIsInOnePlace();
        }
        Assert.That(saves, Is.EqualTo(1));
    }

    [TestCase(false, TestName = "Keys fill the quiver and go on with the next arrow")]
    [TestCase(true, TestName = "A gamepad fills the quiver and goes on with the next arrow")]
    public void FillsByKeys(bool isPad)
    {
        hasPad = isPad;
        Press(KeyCode.Down);
        var first = Selected;
        Press(KeyCode.Enter);
        Assert.That(Quiver, Does.Contain(first));
        Assert.That(Quiver, Does.Not.Contain(Selected));
        EachArrowIsInOnePlace();

        for (int step = 0; step < 6 && EventSystem.Current.Selected?.Get<QuiverSlot>() is not { IsEmpty: false }; step++)
            Press(KeyCode.Left);
        int before = Quiver.Length;
        Press(KeyCode.Enter);
        Assert.That(Quiver, Has.Length.LessThan(before));
        EachArrowIsInOnePlace();
    }

    [Test]
    public void ADoubleClickPutsInOneArrow()
    {
        var card = Canvas.MiddleOf(Cards.First(static card => card.Arrow == ArrowheadType.Ice).Object.Rect);
        for (int i = 0; i < 2; i++) game.Stage.Click(card, 0.25);
        Assert.That(Quiver, Is.EqualTo([ArrowheadType.Fire, ArrowheadType.Ice, ArrowheadType.Sword, ArrowheadType.Arc]));
        game.Stage.Run(UntilSettled);
        game.Stage.Click(card, UntilSettled);
        Assert.That(Quiver, Does.Contain(ArrowheadType.Bomb));
    }

    private void CountSave(bool _) => saves++;

    private void EachArrowIsInOnePlace()
    {
        var beside = Cards.Where(static card => card.Object.Get<CanvasGroup>()!.BlocksPointer).Select(static card => card.Arrow);
        Assert.That(Places.Where(static slot => !slot.IsEmpty).Select(static slot => slot.Arrow), Is.EquivalentTo(Quiver));
        Assert.That(Quiver.Concat(beside), Is.EquivalentTo(owned));
    }

    private void Press(KeyCode key)
    {
        game.Stage.Run(0.1, Event(true));
        game.Stage.Run(UntilSettled, Event(false));

        InputEvent Event(bool isDown) => hasPad
            ? new InputEvent.PadButton(0, key switch { KeyCode.Down => 12, KeyCode.Left => 13, _ => 0 }, isDown)
            : new InputEvent.Key(key, isDown);
    }

    private void Click(RectTransform what)
    {
        Point(TouchPhase.Began, Canvas.MiddleOf(what));
        Point(TouchPhase.Ended, Canvas.MiddleOf(what));
    }

    private void Take(ArrowheadType arrow)
    {
        var from = Canvas.MiddleOf(
            Places.FirstOrDefault(slot => slot.Arrow == arrow)?.Object.Rect ?? Cards.First(card => card.Arrow == arrow).Object.Rect);
        Point(TouchPhase.Began, from);
        Point(TouchPhase.Moved, from - new Vector2(120, 0));
    }

    private void Release(Vector2 at)
    {
        Point(TouchPhase.Moved, at);
        Point(TouchPhase.Ended, at);
    }

    private void Point(TouchPhase phase, Vector2 at)
    {
        InputEvent input;
        if (hasFinger) input = new InputEvent.Finger(1, phase, at);
        else if (phase == TouchPhase.Moved) input = new InputEvent.PointerMoved(at);
        else input = new InputEvent.MouseButton(0, phase == TouchPhase.Began, at);
        game.Stage.Run(UntilSettled, input);
    }
}
