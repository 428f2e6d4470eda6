using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Tamsel.UI;

namespace Kelthorn.Tests;

/// <summary>
/// Tests the quiver page. Whatever the player does there, each of their arrows must be either in the quiver or in the list beside it.
/// </summary>
public class QuiverScreenTest
{
    /// <summary>Time to wait for the page's animations to finish, in seconds.</summary>
    private const double SettleSeconds = 0.6;

    private static readonly ArrowheadType[] owned =
        [ArrowheadType.Fire, ArrowheadType.Ice, ArrowheadType.Bomb, ArrowheadType.Sword, ArrowheadType.Arc, ArrowheadType.Tesla, ArrowheadType.Laser];

    private StartedGame game = null!;
    private int saves;
    private bool usesGamepad, usesTouch;

    private static ArrowheadType[] Quiver =>
        [.. ProfileManager.Profile.QuiverSlots.Where(static slot => slot.SlotType != QuiverSlotType.Random).Select(static slot => slot.ArrowType)];

    private static ArrowheadType? Selected => EventSystem.Current.Selected?.Get<ArrowQuiverPanel>()?.Arrow;

    private IEnumerable<QuiverSlot> Slots => game.Stage.Stage.FindAll<QuiverSlot>();

    private IEnumerable<ArrowQuiverPanel> Cards => game.Stage.Stage.FindAll<ArrowQuiverPanel>().Where(static card => !card.IsLocked);

    [SetUp]
    public void Start()
    {
        (game, saves, usesGamepad, usesTouch) = (new(), 0, false, false);
        var profile = ProfileManager.Profile;
        foreach (var arrow in profile.ArrowLevels.Keys.ToArray()) profile.ArrowLevels[arrow] = 0;
        foreach (var arrow in owned) profile.ArrowLevels[arrow] = 1;
        profile.QuiverSlots =
        [
            new(ArrowheadType.Fire, QuiverSlotType.Normal), new(ArrowheadType.Sword, QuiverSlotType.Rare), new(ArrowheadType.Arc, QuiverSlotType.Rare),
        ];
        UiController.ChangeScreen(QuiverScreen.PageName);
        game.Stage.Run(SettleSeconds);
        ProfileManager.SaveRequested += CountSave;
    }

    [TearDown]
    public void End()
    {
        ProfileManager.SaveRequested -= CountSave;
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
    public void ADraggedArrowIsSavedInItsNewSlot(ArrowheadType arrow, QuiverSlotType kind, int slotIndex, ArrowheadType[] expected)
    {
        StartDrag(arrow);
        EndDrag(Canvas.CenterOf(Slots.Where(slot => slot.Kind == kind).OrderBy(static slot => slot.Turn).ElementAt(slotIndex).Object.Rect));
        Assert.That(Quiver, Is.EqualTo(expected));
        Assert.That(saves, Is.EqualTo(slotIndex == 0 ? 0 : 1));
        AssertEachArrowIsInOnePlace();
    }

    [TestCase(false)]
    [TestCase(true, TestName = "A finger drags an arrow out of the quiver")]
    public void AnArrowCanBeDraggedOutOfTheQuiver(bool isFinger)
    {
        usesTouch = isFinger;
        StartDrag(ArrowheadType.Fire);
        EndDrag(Canvas.CenterOf(Cards.First(static card => card.Arrow == ArrowheadType.Ice).Object.Rect));
        Assert.That(Quiver, Does.Not.Contain(ArrowheadType.Fire));
        AssertEachArrowIsInOnePlace();
    }

    [TestCase(ArrowheadType.Ice, false)]
    [TestCase(ArrowheadType.Ice, true)]
    [TestCase(ArrowheadType.Sword, false)]
    [TestCase(ArrowheadType.Sword, true)]
    public void AnInterruptedDragPutsTheArrowBack(ArrowheadType arrow, bool leavesPage)
    {
        var before = Quiver;
        StartDrag(arrow);
        if (leavesPage)
        {
            UiController.ChangeScreen(BottomMainUI.PageName);
            game.Stage.Run(SettleSeconds);
            EndDrag(game.Stage.Stage.Screen.Size / 2);
            UiController.ChangeScreen(QuiverScreen.PageName);
        }
        else game.Stage.Stage.NotifyFocusChanged(false);

        game.Stage.Run(SettleSeconds);
        Assert.That((Quiver, saves), Is.EqualTo((before, 0)));
        AssertEachArrowIsInOnePlace();

        StartDrag(arrow);
        Assert.That(game.Stage.Stage.FindAll<ArrowDragIcon>().Single().Arrow, Is.EqualTo(arrow), "the arrow can be dragged again");
    }

    [Test]
    public void PressingASlotRemovesItsArrowOnce()
    {
        var filledSlot = Slots.First(static slot => slot.Arrow == ArrowheadType.Fire);
        for (int press = 0; press < 2; press++)
        {
            Click(filledSlot.Object.Rect);
            Assert.That(Quiver, Is.EqualTo(new[] { ArrowheadType.Sword, ArrowheadType.Arc }));
            AssertEachArrowIsInOnePlace();
        }
        Assert.That(saves, Is.EqualTo(1));
    }

    [TestCase(false, TestName = "Keys fill the quiver and go on with the next arrow")]
    [TestCase(true, TestName = "A gamepad fills the quiver and goes on with the next arrow")]
    public void KeysAndGamepadsFillTheQuiver(bool isPad)
    {
        usesGamepad = isPad;
        Press(KeyCode.Down);
        var first = Selected;
        Press(KeyCode.Enter);
        Assert.That(Quiver, Does.Contain(first));
        Assert.That(Quiver, Does.Not.Contain(Selected));
        AssertEachArrowIsInOnePlace();

        for (int step = 0; step < 6 && EventSystem.Current.Selected?.Get<QuiverSlot>() is not { IsEmpty: false }; step++)
            Press(KeyCode.Left);
        int before = Quiver.Length;
        Press(KeyCode.Enter);
        Assert.That(Quiver, Has.Length.LessThan(before));
        AssertEachArrowIsInOnePlace();
    }

    [Test]
    public void ADoubleClickAddsOnlyOneArrow()
    {
        var card = Canvas.CenterOf(Cards.First(static card => card.Arrow == ArrowheadType.Ice).Object.Rect);
        for (int i = 0; i < 2; i++) game.Stage.Click(card, 0.25);
        Assert.That(Quiver, Is.EqualTo([ArrowheadType.Fire, ArrowheadType.Ice, ArrowheadType.Sword, ArrowheadType.Arc]));
        game.Stage.Run(SettleSeconds);
        game.Stage.Click(card, SettleSeconds);
        Assert.That(Quiver, Does.Contain(ArrowheadType.Bomb));
    }

    private void CountSave(bool _) => saves++;

    private void AssertEachArrowIsInOnePlace()
    {
        var listedArrows = Cards.Where(static card => card.Object.Get<CanvasGroup>()!.BlocksPointer).Select(static card => card.Arrow);
        Assert.That(Slots.Where(static slot => !slot.IsEmpty).Select(static slot => slot.Arrow), Is.EquivalentTo(Quiver));
        Assert.That(Quiver.Concat(listedArrows), Is.EquivalentTo(owned));
    }

    private void Press(KeyCode key)
    {
        game.Stage.Run(0.1, Event(true));
        game.Stage.Run(SettleSeconds, Event(false));

        InputEvent Event(bool isDown) => usesGamepad
            ? new InputEvent.PadButton(0, key switch { KeyCode.Down => 12, KeyCode.Left => 13, _ => 0 }, isDown)
            : new InputEvent.Key(key, isDown);
    }

    private void Click(RectTransform element)
    {
        SendPointerEvent(TouchPhase.Began, Canvas.CenterOf(element));
        SendPointerEvent(TouchPhase.Ended, Canvas.CenterOf(element));
    }

    private void StartDrag(ArrowheadType arrow)
    {
        var from = Canvas.CenterOf(
            Slots.FirstOrDefault(slot => slot.Arrow == arrow)?.Object.Rect ?? Cards.First(card => card.Arrow == arrow).Object.Rect);
        SendPointerEvent(TouchPhase.Began, from);
        SendPointerEvent(TouchPhase.Moved, from - new Vector2(120, 0));
    }

    private void EndDrag(Vector2 at)
    {
        SendPointerEvent(TouchPhase.Moved, at);
        SendPointerEvent(TouchPhase.Ended, at);
    }

    private void SendPointerEvent(TouchPhase phase, Vector2 at)
    {
        InputEvent input;
        if (usesTouch) input = new InputEvent.Finger(1, phase, at);
        else if (phase == TouchPhase.Moved) input = new InputEvent.PointerMoved(at);
        else input = new InputEvent.MouseButton(0, phase == TouchPhase.Began, at);
        game.Stage.Run(SettleSeconds, input);
    }
}
