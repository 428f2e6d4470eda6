using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Tamsel.UI;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery screenshots of the wardrobe page, for a player who owns a few items.</summary>
internal static class WardrobeScenes
{
    private const double SecondsToHomePage = 4, SecondsToSettle = 1.2;

    private static readonly (CustomizeItemType Kind, int Id)[] ownedItems =
    [
        (CustomizeItemType.Hat, (int)HatType.HatWizard),
        (CustomizeItemType.Hat, (int)HatType.HatRobinhood),
        (CustomizeItemType.Hat, (int)HatType.HatKingCrown),
        (CustomizeItemType.Hat, (int)HatType.HatHeadband3),
        (CustomizeItemType.Glasses, (int)GlassesType.GlassesPilot),
        (CustomizeItemType.Beard, (int)BeardType.Beard3),
        (CustomizeItemType.Bow, (int)BowType.BowDragon),
        (CustomizeItemType.Bow, (int)BowType.BowCandy),
    ];

    public static readonly IReadOnlyList<Entry> Entries =
    [
        new("wardrobe", static () => MenuScenes.Start(), SecondsToHomePage, static stage => Open(stage, null)),
        new("wardrobe-bows", static () => MenuScenes.Start(), SecondsToHomePage, static stage => Open(stage, "Bow")),
        new("wardrobe-faces", static () => MenuScenes.Start(), SecondsToHomePage, static stage => Open(stage, "Beard")),
        new("wardrobe-locked", static () => MenuScenes.Start(LangType.De), SecondsToHomePage, static stage => Open(stage, "Hat", 9)),
        new("wardrobe-russian", static () => MenuScenes.Start(LangType.Ru), SecondsToHomePage, static stage => Open(stage, "Glasses", 6)),
        new("wardrobe-japanese", static () => MenuScenes.Start(LangType.Ja), SecondsToHomePage, static stage => Open(stage, "Hat", 2)),
        .. CreateEntries("moods", "Emoji", 2),
        .. CreateEntries("words", "Phrase", 2),
        new("moods-picked", static () => MenuScenes.Start(), SecondsToHomePage,
            static stage => SelectSlot(stage, "Emoji", 2, (int)EmojiType.EmojiDummyPopcorn)),
        new("moods-full", static () => MenuScenes.Start(), SecondsToHomePage, static stage =>
        {
            SelectSlot(stage, "Emoji", 8, (int)EmojiType.EmojiDummyPopcorn, clicksTwice: true);
            ClickItem(stage, (int)EmojiType.EmojiDummyJoyMiss);
        }),
        new(
            "words-locked", static () => MenuScenes.Start(), SecondsToHomePage,
            static stage => SelectSlot(stage, "Phrase", 2, (int)PhraseType.PhraseImpatience2, isOwned: false)),
        new("words-free", static () => MenuScenes.Start(), SecondsToHomePage, static stage => SelectSlot(stage, "Phrase", 5)),
        new("moods-keys", static () => MenuScenes.Start(), SecondsToHomePage, static stage =>
        {
            SelectSlot(stage, "Emoji", 2, (int)EmojiType.EmojiDummyPopcorn);
            stage.Stage.FindAll<CustomizeWindow>().First().GetIconPanel((int)EmojiType.EmojiDummyPopcorn)!.Button.Select();
            BattleScenes.PressKeys(stage, KeyCode.Left, KeyCode.Left, KeyCode.Left, KeyCode.Enter);
        }),
        new("words-carried", static () => MenuScenes.Start(), SecondsToHomePage, DragPhrase),
    ];

    private static readonly EmojiType[] ownedEmojis =
    [
        EmojiType.EmojiWisplingHello, EmojiType.EmojiWisplingLaugh, EmojiType.EmojiCarrotGiveWink, EmojiType.EmojiWisplingCrying, EmojiType.EmojiDummyHearts,
        EmojiType.EmojiWisplingAngry, EmojiType.EmojiCarrotMyRespect, EmojiType.EmojiWisplingGiveUp,
    ];

    private static readonly PhraseType[] ownedPhrases =
        [PhraseType.PhraseBasic1, PhraseType.PhraseBasic2, PhraseType.PhraseApproval1, PhraseType.PhraseDisapproval3, PhraseType.PhraseAppeals1];

    /// <summary>Creates the same gallery entry in English and in the languages most likely to break the layout.</summary>
    /// <param name="name">Name of the English entry. The others add a suffix, such as "-german".</param>
    /// <param name="tab">Name of the wardrobe tab: "Emoji" or "Phrase".</param>
    /// <param name="slot">Index of the emoji or phrase slot to click.</param>
    private static IEnumerable<Entry> CreateEntries(string name, string tab, int slot) =>
        new[] { ("", LangType.En), ("-german", LangType.De), ("-russian", LangType.Ru), ("-japanese", LangType.Ja) }.Select(it =>
            new Entry(name + it.Item1, () => MenuScenes.Start(it.Item2), SecondsToHomePage, stage => SelectSlot(stage, tab, slot)));

    /// <summary>Opens the wardrobe and clicks an emoji or phrase slot. Can then also click an item to put into this slot.</summary>
    /// <param name="stage">The stage, with the home page open.</param>
    /// <param name="tab">Name of the wardrobe tab: "Emoji" or "Phrase".</param>
    /// <param name="slot">Index of the emoji or phrase slot to click.</param>
    /// <param name="item">ID of the emoji or phrase to click, or 0 for none.</param>
    /// <param name="isOwned">Whether the player owns the item.</param>
    /// <param name="clicksTwice">Whether to click the item a second time.</param>
    private static void SelectSlot(HeadlessStage stage, string tab, int slot, int item = 0, bool isOwned = true, bool clicksTwice = false)
    {
        var items = ProfileManager.Profile.CustomizationProfile;
        foreach (var emoji in ownedEmojis) items.AddNewEmoji(emoji);
        foreach (var phrase in ownedPhrases) items.AddNewPhrase(phrase);
        items.currentCustomization.SetEmoji([.. ownedEmojis, EmojiType.None]);
        items.currentCustomization.SetPhrases([.. ownedPhrases, PhraseType.None]);

        if (item > 0 && isOwned)
        {
            foreach (int emoji in new[] { item, (int)EmojiType.EmojiDummyJoyMiss })
                items.AddNewCustomization(CustomizeItemType.Emoji, emoji);
        }
        Open(stage, tab);
        stage.Stage.FindAll<Button>().Where(static button => button.Object.Name == "Place").ElementAt(slot).Click();
        stage.Run(SecondsToSettle);
        if (item > 0) ClickItem(stage, item);
        if (clicksTwice) ClickItem(stage, item);
    }

    /// <summary>Clicks the item with the given ID in the wardrobe's item list.</summary>
    private static void ClickItem(HeadlessStage stage, int item)
    {
        stage.Stage.FindAll<CustomizeWindow>().First().GetIconPanel(item)!.Button.Click();
        stage.Run(SecondsToSettle);
    }

    /// <summary>Drags a phrase over another slot, without releasing the mouse button.</summary>
    private static void DragPhrase(HeadlessStage stage)
    {
        SelectSlot(stage, "Phrase", 2);
        var places = stage.Stage.FindAll<Button>().Where(static button => button.Object.Name == "Place").Select(static button => button.Rect).ToArray();
        stage.DragAndHold(Canvas.CenterOf(places[2]), Canvas.CenterOf(places[4]));
    }

    /// <summary>Opens the wardrobe for a player who owns a few items.</summary>
    /// <param name="stage">The stage, with the home page open.</param>
    /// <param name="tab">Name of the tab to open, or null for the first one.</param>
    /// <param name="slot">Index of the item to click in the item list, or -1 for none.</param>
    public static void Open(HeadlessStage stage, string? tab, int slot = -1)
    {
        foreach (var (kind, id) in ownedItems) ProfileManager.Profile.CustomizationProfile.AddNewCustomization(kind, id);
        UiController.Close(BottomMainUI.PageName);
        UiController.Open(CustomizeScreen.PageName);
        stage.Run(SecondsToSettle);

        var page = UiController.GetPanel(CustomizeScreen.PageName)!.Object;
        if (tab is not null) page.GetAllInChildren<Button>().First(button => button.Object.Name == tab).Click();
        stage.Run(SecondsToSettle);
        if (slot >= 0)
            page.GetAllInChildren<Button>().Where(static button => button.Object.Name == "Slot").ElementAt(slot).Click();
        stage.Run(SecondsToSettle);
    }
}
