using System.Numerics;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Tamsel.UI;

namespace Kelthorn.Tests;

/// <summary>
/// Tests choosing emojis and phrases for battles. Initially, five of the nine emoji slots and all six phrase slots are filled.
/// </summary>
public class EmojiAndPhraseTest
{
    private string folder = "";
    private StartedGame game = null!;

    private static FullCustomization Look => ProfileManager.Profile.CustomizationProfile.currentCustomization;

    private static SceneObject Page => UiController.GetPanel(CustomizeScreen.PageName)!.Object;

    private static CustomizeScreen Screen => Page.Get<CustomizeScreen>()!;

    private static RectTransform[] Slots =>
        [.. Page.GetAllInChildren<Button>().Where(static button => button.Object.Name == "Place").Select(static button => button.Rect)];

    [SetUp]
    public void Start()
    {
        folder = Directory.CreateTempSubdirectory("kelthorn-sayings-").FullName;
        game = new(dataFolder: folder);
        ProfileManager.Profile.CustomizationProfile.AddNewEmoji(EmojiType.EmojiDummyPopcorn);
    }

    [TearDown]
    public void End()
    {
        game.Dispose();
        SafeFile.DeleteFolder(folder);
    }

    [Test]
    public void AnEmojiIsPutIntoASlotAndSavedAtOnce()
    {
        Open(CustomizeWindowType.Emoji);
        var expectedEmojis = Look.emoji!.ToArray();
        Click(FindOnShelf(EmojiType.EmojiDummyPopcorn));
        Assert.That(Look.emoji, Is.EqualTo(expectedEmojis), "the first press only selects the emoji");

        var previousSave = SaveProvider.Save(withCloud: false);
        game.Stage.Await(() => previousSave.IsCompleted);

        bool isSaved = false;
        void Note(bool isSafe) => isSaved = isSafe;
        SaveProvider.SaveCompleted += Note;
        Click(Slots[1]);
        expectedEmojis[1] = EmojiType.EmojiDummyPopcorn;
        Assert.That(Look.emoji, Is.EqualTo(expectedEmojis));

        game.Stage.Await(() => isSaved, "The change is saved automatically.");
        SaveProvider.SaveCompleted -= Note;
        game.Dispose();                                     // the player never left the page
        game = new(dataFolder: folder);
        Assert.That(Look.emoji, Is.EqualTo(expectedEmojis));
    }

    [Test]
    public void PressingAnEmojiTwiceUsesTheFirstFreeSlot()
    {
        Open(CustomizeWindowType.Emoji);
        Click(FindOnShelf(EmojiType.EmojiDummyPopcorn));
        Click(FindOnShelf(EmojiType.EmojiDummyPopcorn));
        Assert.That(Look.emoji!.IndexOf(EmojiType.EmojiDummyPopcorn), Is.EqualTo(5));
    }

    [Test]
    public void AnEmojiIsNoLongerNewOnceItHasBeenDraggedToASlot()
    {
        Open(CustomizeWindowType.Emoji);
        Drag(FindOnShelf(EmojiType.EmojiDummyPopcorn), Canvas.CenterOf(Slots[5]));
        Assert.That(Look.emoji![5], Is.EqualTo(EmojiType.EmojiDummyPopcorn));
        Assert.That(ProfileManager.Profile.CustomizationProfile.GetEmojiState(EmojiType.EmojiDummyPopcorn)!.Seen);
    }

    [Test]
    public void PhrasesCanBeDraggedBetweenSlotsAndRemoved()
    {
        Open(CustomizeWindowType.Phrase);
        var expectedPhrases = Look.phrases!.ToArray();
        Drag(Slots[0], Canvas.CenterOf(Slots[2]));
        (expectedPhrases[0], expectedPhrases[2]) = (expectedPhrases[2], expectedPhrases[0]);
        Assert.That(Look.phrases, Is.EqualTo(expectedPhrases));

        Drag(Slots[1], Canvas.CenterOf(Slots[1]) - new Vector2(300 * Canvas.PixelsPerUnit, 0));
        (var removedPhrase, expectedPhrases[1]) = (expectedPhrases[1], PhraseType.None);
        Assert.That(Look.phrases, Is.EqualTo(expectedPhrases));

        Click(FindOnShelf(removedPhrase));
        expectedPhrases[1] = removedPhrase;
        Assert.That(Look.phrases, Is.EqualTo(expectedPhrases), "the phrase goes straight into the free slot");
    }

    [Test]
    public void ADraggedPhraseIsDroppedIfTheWindowLosesFocus()
    {
        Open(CustomizeWindowType.Phrase);
        var panel = Screen.GetRightWindow(CustomizeWindowType.Phrase).GetIconPanel((int)Look.phrases![0])!;
        var from = Canvas.CenterOf(panel.Object.Rect);
        game.Stage.DragAndHold(from, from - new Vector2(200, 0));
        panel.Object.SetActive(false);                      // as if the mouse wheel had scrolled it out of view
        game.Stage.Stage.NotifyFocusChanged(false);
        game.Stage.Run(1);
        Assert.That(game.Stage.Stage.FindAll<DragIconCustomize>(), Is.Empty);
    }

    /// <summary>The first click shows a delete button under the pointer. The second click of a double click must not press it.</summary>
    [Test]
    public void ADoubleClickOnASlotRemovesNothing()
    {
        Open(CustomizeWindowType.Phrase);
        var expectedPhrases = Look.phrases!.ToArray();
        var slot = Slots[1];
        var cross = Canvas.ToPixels(slot.ToWorld(new(slot.Rect.Right - 40, slot.Rect.Center.Y, 0)));
        for (int i = 0; i < 2; i++) game.Stage.Click(cross, 0.1);
        Assert.That(Look.phrases, Is.EqualTo(expectedPhrases));
        game.Stage.Run(1);
        game.Stage.Click(cross, 1);
        Assert.That(Look.phrases![1], Is.EqualTo(PhraseType.None));
    }

    [Test]
    public void EmojisThatThePlayerDoesNotOwnCannotBeUsed()
    {
        Open(CustomizeWindowType.Emoji);
        var expectedEmojis = Look.emoji!.ToArray();
        var locked = FindOnShelf(EmojiType.EmojiDummyElectro);
        Click(locked);
        Click(locked);
        Drag(locked, Canvas.CenterOf(Slots[8]));
        Assert.That(Look.emoji, Is.EqualTo(expectedEmojis));
    }

    private static RectTransform FindOnShelf<T>(T item) where T : struct, Enum =>
        Screen.GetRightWindow(CustomizeWindowType.Emoji).GetIconPanel(Convert.ToInt32(item))!.Button.Rect;

    private void Open(CustomizeWindowType tab)
    {
        UiController.ChangeScreen(CustomizeScreen.PageName);
        game.Stage.Run(1);
        Screen.OnClick_ItemBtn(tab);
        game.Stage.Run(1);
    }

    private void Click(RectTransform element) => game.Stage.Click(element, 1);

    private void Drag(RectTransform element, Vector2 to) => game.Stage.Drag(Canvas.CenterOf(element), to, 1);
}
