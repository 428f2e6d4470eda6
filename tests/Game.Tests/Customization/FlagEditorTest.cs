using System.Numerics;
using Kelthorn.App;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Serialization;
using Tamsel.UI;

namespace Kelthorn.Tests;

public class FlagEditorTest
{
    private const float Tolerance = 0.01f;

    private string folder = "";
    private StartedGame game = null!;

    private static StickerEditorWindow Editor => Stage.Current.FindAll<StickerEditorWindow>().Single();

    private static List<StickerPositionData> Saved => ProfileManager.Profile.StickerPositions;

    private static Vector2 Centre => new(0.5f);

    [SetUp]
    public void Start()
    {
        folder = Directory.CreateTempSubdirectory("kelthorn-flag-").FullName;
        game = new(dataFolder: folder);
        OpenEditor();
    }

    [TearDown]
    public void End()
    {
        game.Dispose();
        SafeFile.DeleteFolder(folder);
    }

    [Test]
    public void StickersAreSavedEvenIfTheGameClosesDuringADrag()
    {
        TakeFromShelf(0, new(0.3f, 0.4f));
        TakeFromShelf(1, Centre);
        Assert.That(Saved, Has.Count.EqualTo(2));
        Assert.That(Vector2.Distance(Saved[1].Position, Centre), Is.LessThan(Tolerance));
        Assert.That(FlagPicture.IsBlank(ProfileManager.Profile.FlagRawTexture), Is.False);

        Press(Centre);
        Move(Centre, new(0.8f, 0.8f));                      // the player is still holding the sticker
        var expected = Saved.ToArray();
        Assert.That(game.Application.Save().Wait(TimeSpan.FromSeconds(20)));
        game.Dispose();
        game = new(dataFolder: folder);
        Assert.That(Saved, Is.EqualTo(expected));
        Assert.That(FlagPicture.IsBlank(ProfileManager.Profile.FlagRawTexture), Is.False);

        OpenEditor();
        Assert.That(Editor.Stickers.Select(static pointer => pointer.Placement), Is.EqualTo(expected));
    }

    /// <summary>Progress from another machine can arrive at any time.</summary>
    [Test]
    public void TheFlagOfAProfileThatArrivesDuringADragStays()
    {
        var newProfile = ProfileManager.Profile.ToBytes().FromBytes<ProfileData>();
        TakeFromShelf(0, Centre);
        Press(Centre);
        Move(Centre, new(0.8f, 0.8f));
        ProfileManager.ApplyCloudProfile(newProfile);
        SceneLoader.ReloadStart();
        game.Stage.Run(3);
        Assert.That(Saved, Is.Empty);
    }

    [Test]
    public void DraggedStickersComeToTheFrontOrAreRemovedOutsideTheFlag()
    {
        foreach (float x in new[] { 0.2f, 0.5f, 0.8f }) TakeFromShelf(0, new(x, 0.5f));
        Drag(new(0.2f, 0.5f), new(0.2f, 0.3f));
        Assert.That(Saved.Select(static sticker => MathF.Round(sticker.PosX, 1)), Is.EqualTo(new[] { 0.5f, 0.8f, 0.2f }));
        Drag(new(0.5f, 0.5f), new(0.5f, 1.3f));
        Assert.That(Saved.Select(static sticker => MathF.Round(sticker.PosX, 1)), Is.EqualTo(new[] { 0.8f, 0.2f }));
    }

    [Test]
    public void StickersThatThePlayerDoesNotOwnAreNotSaved()
    {
        int owned = CustomizationItemSettings.Of(CustomizeItemType.Sticker).GetItems().Count(static item => item.IsOwned());
        TakeFromShelf(owned, Centre);
        Assert.That((Editor.Stickers.Count, Saved.Count), Is.EqualTo((1, 0)));
        TakeFromShelf(0, new(0.2f));
        Assert.That((Editor.Stickers.Count, Saved.Count), Is.EqualTo((1, 1)));
    }

    [Test]
    public void TheHandleTheWheelAndTwoFingersRotateAndResizeStickers()
    {
        TakeFromShelf(0, Centre);
        game.Stage.Run(0.1, new InputEvent.PointerMoved(Editor.ToPixels(Centre)), new InputEvent.Wheel(new(0, 2)));
        Assert.That(Saved[0].Radius, Is.EqualTo(0.35f).Within(Tolerance));

        var handle = Stage.Current.FindAll<Button>().Single(static button => button.Object.Name == "Handle").Rect;
        var (from, to) = (Canvas.ToPixels(handle.ToWorld(default)), Editor.ToPixels(Centre) + new Vector2(0, -200));
        game.Stage.Drag(from, to);
        Assert.That(Saved[0].Angle, Is.EqualTo(45).Within(1));
        float radius = Saved[0].Radius;

        var middle = Editor.ToPixels(Centre);
        Fingers(TouchPhase.Began, middle, middle + new Vector2(100, 0));
        Fingers(TouchPhase.Moved, middle, middle + new Vector2(0, -150));
        Fingers(TouchPhase.Ended, middle, middle + new Vector2(0, -150));
        Assert.That((Saved[0].Angle, Saved[0].Radius), Is.EqualTo((135f, MathF.Min(0.6f, radius * 1.5f))).Using<float>((a, b) => MathF.Abs(a - b) < 1 ? 0 : 1));
        Assert.That(Vector2.Distance(Saved[0].Position, Centre), Is.LessThan(Tolerance));

        void Fingers(TouchPhase phase, Vector2 first, Vector2 second) =>
            game.Stage.Run(0.05, new InputEvent.Finger(1, phase, first), new InputEvent.Finger(2, phase, second));
    }

    [TestCase(0.5f, 0.9f, 0.2)]
    [TestCase(0.9f, 0.5f, 0.05)]
    public void OneOfTwoFingersCanBeBesideTheSticker(float firstX, float secondX, double interval)
    {
        TakeFromShelf(0, Centre);
        Vector2 first = Editor.ToPixels(new(firstX, 0.5f)), second = Editor.ToPixels(new(secondX, 0.5f));
        game.Stage.Run(interval, new InputEvent.Finger(1, TouchPhase.Began, first));
        game.Stage.Run(0.2, new InputEvent.Finger(2, TouchPhase.Began, second));
        game.Stage.Run(0.1, new InputEvent.Finger(2, TouchPhase.Moved, second + new Vector2(0, 100)));
        game.Stage.Run(0.1, new InputEvent.Finger(1, TouchPhase.Ended, first), new InputEvent.Finger(2, TouchPhase.Ended, second));
        Assert.That(Saved[0].Angle, Is.Not.Zero);
        Assert.That(Vector2.Distance(Saved[0].Position, Centre), Is.LessThan(Tolerance));
    }

    /// <summary>The first finger can be the player's palm, which leaves the screen during the gesture.</summary>
    [Test]
    public void LiftingOneOfThreeFingersDoesNotChangeTheSticker()
    {
        TakeFromShelf(0, Centre);
        var fingers = new[] { new Vector2(0.3f, 0.1f), new(0.4f, 0.5f), new(0.6f, 0.5f) }.Select(Editor.ToPixels).ToArray();
        for (int i = 0; i < fingers.Length; i++) game.Stage.Run(0.05, new InputEvent.Finger(i + 1, TouchPhase.Began, fingers[i]));
        for (int i = 0; i < fingers.Length; i++) game.Stage.Run(0.2, new InputEvent.Finger(i + 1, TouchPhase.Ended, fingers[i]));
        Assert.That((Saved[0].Angle, Saved[0].Radius), Is.EqualTo((0f, 0.3f)));
    }

    [Test]
    public void ClearingTheFlagAlsoRemovesAStickerThatAFingerIsDragging()
    {
        TakeFromShelf(0, Centre);
        var (from, to) = (Editor.ToPixels(Centre), Editor.ToPixels(new(0.7f, 0.5f)));
        var basket = Canvas.CenterOf(Stage.Current.FindAll<Button>().First(static button => button.Object.Name == "Basket").Rect);
        game.Stage.Run(0.1, new InputEvent.Finger(1, TouchPhase.Began, from));
        game.Stage.Run(0.1, new InputEvent.Finger(1, TouchPhase.Moved, to));
        game.Stage.Run(0.1, new InputEvent.Finger(2, TouchPhase.Began, basket));
        game.Stage.Run(0.1, new InputEvent.Finger(2, TouchPhase.Ended, basket));
        game.Stage.Run(0.1, new InputEvent.Finger(1, TouchPhase.Ended, to));
        Assert.That(Saved, Is.Empty);

        TakeFromShelf(0, Centre);
        Assert.That(Saved, Has.Count.EqualTo(1));
    }

    [Test]
    public void ATinyDragAtTheEdgeOfTheHandleChangesNothing()
    {
        TakeFromShelf(0, Centre);
        var handle = Stage.Current.FindAll<Button>().Single(static button => button.Object.Name == "Handle").Rect;
        var edge = Canvas.ToPixels(handle.ToWorld(new(-25, -15, 0)));
        game.Stage.Drag(edge, edge + Vector2.UnitX);
        Assert.That(Saved[0].Angle, Is.Zero.Within(0.5f));
        Assert.That(Saved[0].Radius, Is.EqualTo(0.3f).Within(Tolerance));
    }

    [Test]
    public void LeavingThePageWhileDraggingTheHandleKeepsTheNewSize()
    {
        TakeFromShelf(0, Centre);
        var handle = Canvas.CenterOf(Stage.Current.FindAll<Button>().Single(static button => button.Object.Name == "Handle").Rect);
        game.Stage.DragAndHold(handle, handle + new Vector2(60, 0));
        Key(KeyCode.Escape);
        Assert.That(Saved[0].Radius, Is.GreaterThan(0.3f + Tolerance));
    }

    [Test]
    public void LeavingThePageDuringATwoFingerGestureKeepsTheNewSize()
    {
        TakeFromShelf(0, Centre);
        Vector2 first = Editor.ToPixels(new(0.4f, 0.5f)), second = Editor.ToPixels(new(0.6f, 0.5f));
        game.Stage.Run(0.2, new InputEvent.Finger(1, TouchPhase.Began, first), new InputEvent.Finger(2, TouchPhase.Began, second));
        game.Stage.Run(0.2, new InputEvent.Finger(2, TouchPhase.Moved, second + new Vector2(60, 0)));
        Key(KeyCode.Escape);
        Assert.That(Saved[0].Radius, Is.GreaterThan(0.3f + Tolerance));
    }

    [Test]
    public void TheConfirmKeyDoesNotTakeAStickerFromTheMouse()
    {
        TakeFromShelf(0, Centre);
        Press(Centre);
        Move(Centre, new(0.6f));
        Key(KeyCode.Space);
        Move(new(0.6f), new(0.8f));
        game.Stage.Run(0.3, new InputEvent.MouseButton(0, false, Editor.ToPixels(new(0.8f))));
        Assert.That(Vector2.Distance(Saved[0].Position, new(0.8f)), Is.LessThan(Tolerance));
    }

    [Test]
    public void AStickerStaysInTheHandWhenItsListScrolls()
    {
        var list = Stage.Current.Find<CustomizeWindow>()!;
        var stickers = CustomizationItemSettings.Of(CustomizeItemType.Sticker).GetItems().OrderByDescending(static item => item.IsOwned()).ToArray();
        var sticker = stickers[^32];
        list.ScrollToItem(sticker.BaseType);
        game.Stage.Run(0.5);
        var panel = list.GetIconPanel(sticker.BaseType)!;
        var from = Canvas.CenterOf(panel.Object.Rect);
        game.Stage.DragAndHold(from, from - new Vector2(60, 0));

        list.ScrollToItem(stickers[^1].BaseType);
        game.Stage.Run(0.5);
        Assert.That(panel.IsRunning, Is.False, "the sticker's panel has left the list");
        MovePixels(from, Editor.ToPixels(Centre));
        game.Stage.Run(0.3, new InputEvent.MouseButton(0, false, Editor.ToPixels(Centre)));
        Assert.That(Editor.Stickers.Single().IsPlaced);
    }

    [Test]
    public void TheEditorCanBeUsedWithKeys()
    {
        Key(KeyCode.Down);
        while (EventSystem.Current.Selected?.Get<Look.PaperSlot>() is null) Key(KeyCode.Right);
        Key(KeyCode.Enter);                                 // pick up a sticker from the list
        Key(KeyCode.Left);
        Key(KeyCode.Enter);                                 // put it on the flag
        Assert.That(Saved, Has.Count.EqualTo(1));
        Assert.That(Saved[0].PosX, Is.LessThan(0.5f));

        Key(KeyCode.Right);                                 // rotate it
        Key(KeyCode.Up);                                    // enlarge it
        Key(KeyCode.Escape);                                // finish editing, but stay on the page
        Assert.That((Saved[0].Angle, Saved[0].Radius), Is.GreaterThan((0f, 0.3f)));
        Assert.That(UiController.IsPageOpen(CustomizeScreen.PageName));

        Key(KeyCode.Enter);
        for (int i = 0; i < 80; i++) Key(KeyCode.Down);     // move the sticker off the flag
        Key(KeyCode.Enter);
        Assert.That(Saved, Is.Empty);
    }

    [Test]
    public void ClearedStickersCanBeRestoredUntilAnotherIsAdded()
    {
        TakeFromShelf(0, new(0.3f));
        TakeFromShelf(1, new(0.7f));
        var expected = Saved.ToArray();

        ClickButton("Basket");
        Assert.That(Saved, Is.Empty);
        Assert.That(FlagPicture.IsBlank(ProfileManager.Profile.FlagRawTexture));
        ClickButton("Again");
        Assert.That(Saved, Is.EqualTo(expected));

        var basket = Canvas.CenterOf(Stage.Current.FindAll<Button>().First(static button => button.Object.Name == "Basket").Rect);
        for (int i = 0; i < 2; i++) game.Stage.Click(basket, 0.1);
        Assert.That(Saved, Is.Empty, "a double click counts as one click");

        game.Stage.Run(1);
        ClickButton("Again");
        ClickButton("Basket");
        TakeFromShelf(0, Centre);
        Assert.That(Stage.Current.FindAll<Button>().Any(static button => button.Object.Name == "Again"), Is.False);
    }

    [Test]
    public void AFlagHoldsAtMostSixtyStickers()
    {
        for (int i = 0; i < FlagPicture.MaxStickers + 2; i++) TakeFromShelf(i % 4, new(0.05f + i % 10 / 11f, 0.05f + i / 10 / 7f));
        Assert.That(Saved, Has.Count.EqualTo(FlagPicture.MaxStickers));
    }

    [Test]
    public void OpponentsHaveFlagsWithoutAServer() => Assert.That(FlagPicture.IsBlank(FlagPicture.Decode(DefaultFlagImage.GetFlagBytes())!), Is.False);

    private void OpenEditor()
    {
        Click(Stage.Current.FindAll<Button>().First(static button => button.Object.Name == "Hat"));
        Click(Stage.Current.FindAll<Button>().First(static button => button.Object.Name == "Sticker"));
    }

    /// <summary>Drags a sticker from the sticker list to the flag.</summary>
    /// <param name="index">Index of the sticker in the list. Stickers that the player owns come first.</param>
    /// <param name="to">Position on the flag: (0, 0) is its top left corner and (1, 1) its bottom right corner.</param>
    private void TakeFromShelf(int index, Vector2 to)
    {
        var stickers = CustomizationItemSettings.Of(CustomizeItemType.Sticker).GetItems().OrderByDescending(static item => item.IsOwned());
        var sticker = stickers.ElementAt(index);
        var slot = Stage.Current.FindAll<StickerIconPanel>().First(panel => panel.Item == sticker).Object.Rect;
        game.Stage.Drag(Canvas.CenterOf(slot), Editor.ToPixels(to), 0.3);
    }

    private void Drag(Vector2 from, Vector2 to) => game.Stage.Drag(Editor.ToPixels(from), Editor.ToPixels(to), 0.3);

    private void Press(Vector2 at) => game.Stage.Run(0.2, new InputEvent.MouseButton(0, true, Editor.ToPixels(at)));

    private void Move(Vector2 from, Vector2 to) => MovePixels(Editor.ToPixels(from), Editor.ToPixels(to));

    private void MovePixels(Vector2 from, Vector2 to)
    {
        for (int step = 1; step <= 5; step++) game.Stage.Run(0.02, new InputEvent.PointerMoved(Vector2.Lerp(from, to, step / 5f)));
    }

    private void Click(Button button) => game.Stage.Click(button.Rect, 1);

    private void ClickButton(string name) => Click(Stage.Current.FindAll<Button>().First(button => button.Object.Name == name));

    private void Key(KeyCode key) => game.Stage.Press(key, 0.25);
}
