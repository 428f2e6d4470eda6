using System.Numerics;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Tamsel.UI;

namespace Kelthorn.Tests;

/// <summary>
/// Tests how the player chooses emojis and phrases for battles. At first, five of the nine emoji slots and all six phrase slots are filled.
/// </summary>
public class SayingsTest
{
    private string folder = "";
    private StartedGame game = null!;

    private static FullCustomization Look => ProfileManager.Profile.CustomizationProfile.currentCustomization;

    private static SceneObject Page => UiController.GetPanel(CustomizeScreen.PageName)!.Object;

    private static CustomizeScreen Screen => Page.Get<CustomizeScreen>()!;

    private static RectTransform[] Places =>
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
        SafeFile.RemoveFolder(folder);
    }

    [Test]
    public void AMoodWaitsForItsPlaceAndIsSavedAtOnce()
    {
        Open(CustomizeWindowType.Emoji);
        var worn = Look.emoji!.ToArray();
        Click(FindOnShelf(EmojiType.EmojiDummyPopcorn));
        Assert.That(Look.emoji, Is.EqualTo(worn), "the first press only selects the emoji");

        var former = SaveProvider.Save(withCloud: false);
        game.Stage.Await(() => former.IsCompleted);

        bool isSaved = false;
        void Note(bool isSafe) => isSaved = isSafe;
        SaveProvider.SaveCompleted += Note;
        Click(Places[1]);
        worn[1] = EmojiType.EmojiDummyPopcorn;
        Assert.That(Look.emoji, Is.EqualTo(worn));

        game.Stage.Await(() => isSaved, "The change is saved automatically.");
        SaveProvider.SaveCompleted -= Note;
        game.Dispose();                                     // the player never left the page
        game = new(dataFolder: folder);
        Assert.That(Look.emoji, Is.EqualTo(worn));
    }

    [Test]
    public void PressedTwiceAMoodTakesTheFirstFreePlace()
    {
        Open(CustomizeWindowType.Emoji);
        Click(FindOnShelf(EmojiType.EmojiDummyPopcorn));
        Click(FindOnShelf(EmojiType.EmojiDummyPopcorn));
        Assert.That(Look.emoji!.IndexOf(EmojiType.EmojiDummyPopcorn), Is.EqualTo(5));
    }

    [Test]
    public void PhrasesAreDraggedFromPlaceToPlaceAndOut()
    {
        Open(CustomizeWindowType.Phrase);
        var said = Look.phrases!.ToArray();
        Drag(Places[0], Canvas.MiddleOf(Places[2]));
        (said[0], said[2]) = (said[2], said[0]);
        Assert.That(Look.phrases, Is.EqualTo(said));

        Drag(Places[1], Canvas.MiddleOf(Places[1]) - new Vector2(300 * Canvas.PixelsPerUnit, 0));
        (var thrown, said[1]) = (said[1], PhraseType.None);
        Assert.That(Look.phrases, Is.EqualTo(said));

        Click(FindOnShelf(thrown));
        said[1] = thrown;
        Assert.That(Look.phrases, Is.EqualTo(said), "the phrase goes straight into the free slot");
    }

    /// <summary>The first click shows a delete button under the pointer. The second click of a double click must not press it.</summary>
    [Test]
    public void ADoubleClickWhereTheCrossComesTakesNothingOut()
    {
        Open(CustomizeWindowType.Phrase);
        var said = Look.phrases!.ToArray();
        var place = Places[1];
        var cross = Canvas.ToPixels(place.ToWorld(new(place.Rect.Right - 40, place.Rect.Center.Y, 0)));
        for (int i = 0; i < 2; i++) game.Stage.Click(cross, 0.1);
        Assert.That(Look.phrases, Is.EqualTo(said));
        game.Stage.Run(1);
        game.Stage.Click(cross, 1);
        Assert.That(Look.phrases![1], Is.EqualTo(PhraseType.None));
    }

    [Test]
    public void WhatThePlayerDoesNotHaveGetsNoPlace()
    {
        Open(CustomizeWindowType.Emoji);
        var worn = Look.emoji!.ToArray();
        var locked = FindOnShelf(EmojiType.EmojiDummyElectro);
        Click(locked);
        Click(locked);
        Drag(locked, Canvas.MiddleOf(Places[8]));
        Assert.That(Look.emoji, Is.EqualTo(worn));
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

    private void Click(RectTransform what) => game.Stage.Click(what, 1);

    private void Drag(RectTransform what, Vector2 to) => game.Stage.Drag(Canvas.MiddleOf(what), to, 1);
}
