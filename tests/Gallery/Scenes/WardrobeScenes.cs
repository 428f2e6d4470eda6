using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Tamsel.UI;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery pictures of the wardrobe page, for a player who has found a few items.</summary>
internal static class WardrobeScenes
{
    private const double UntilFirstPage = 4, UntilSettled = 1.2;

    private static readonly (CustomizeItemType Kind, int Id)[] found =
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
        new("wardrobe", static () => MenuScenes.Start(), UntilFirstPage, static stage => Open(stage, null)),
        new("wardrobe-bows", static () => MenuScenes.Start(), UntilFirstPage, static stage => Open(stage, "Bow")),
        new("wardrobe-faces", static () => MenuScenes.Start(), UntilFirstPage, static stage => Open(stage, "Beard")),
        new("wardrobe-locked", static () => MenuScenes.Start(LangType.De), UntilFirstPage, static stage => Open(stage, "Hat", 9)),
        new("wardrobe-russian", static () => MenuScenes.Start(LangType.Ru), UntilFirstPage, static stage => Open(stage, "Glasses", 6)),
        new("wardrobe-japanese", static () => MenuScenes.Start(LangType.Ja), UntilFirstPage, static stage => Open(stage, "Hat", 2)),
        .. Say("moods", "Emoji", 2),
        .. Say("words", "Phrase", 2),
        new("moods-picked", static () => MenuScenes.Start(), UntilFirstPage, static stage => Say(stage, "Emoji", 2, (int)EmojiType.EmojiDummyPopcorn)),
        new("moods-full", static () => MenuScenes.Start(), UntilFirstPage, static stage =>
        {
            Say(stage, "Emoji", 8, (int)EmojiType.EmojiDummyPopcorn, isTwice: true);
            Touch(stage, (int)EmojiType.EmojiDummyJoyMiss);
        }),
        new(
            "words-locked", static () => MenuScenes.Start(), UntilFirstPage,
            static stage => Say(stage, "Phrase", 2, (int)PhraseType.PhraseImpatience2, isOwned: false)),
        new("words-free", static () => MenuScenes.Start(), UntilFirstPage, static stage => Say(stage, "Phrase", 5)),
        new("moods-keys", static () => MenuScenes.Start(), UntilFirstPage, static stage =>
        {
            Say(stage, "Emoji", 2, (int)EmojiType.EmojiDummyPopcorn);
            stage.Stage.FindAll<CustomizeWindow>().First().GetIconPanel((int)EmojiType.EmojiDummyPopcorn)!.Button.Select();
            BattleScenes.Press(stage, KeyCode.Left, KeyCode.Left, KeyCode.Left, KeyCode.Enter);
        }),
        new("words-carried", static () => MenuScenes.Start(), UntilFirstPage, Carry),
    ];

    private static readonly EmojiType[] moods =
    [
        EmojiType.EmojiWisplingHello, EmojiType.EmojiWisplingLaugh, EmojiType.EmojiCarrotGiveWink, EmojiType.EmojiWisplingCrying, EmojiType.EmojiDummyHearts,
        EmojiType.EmojiWisplingAngry, EmojiType.EmojiCarrotMyRespect, EmojiType.EmojiWisplingGiveUp,
    ];

    private static readonly PhraseType[] phrases =
        [PhraseType.PhraseBasic1, PhraseType.PhraseBasic2, PhraseType.PhraseApproval1, PhraseType.PhraseDisapproval3, PhraseType.PhraseAppeals1];

    /// <summary>Creates gallery entries in the languages with the longest words and the most characters.</summary>
    /// <param name="name">Name of the entry in English. The others have the language as a suffix.</param>
    /// <param name="tab">Name of the wardrobe's tab: "Emoji" or "Phrase".</param>
    /// <param name="place">Index of the slot that the player clicks.</param>
    private static IEnumerable<Entry> Say(string name, string tab, int place) =>
        new[] { ("", LangType.En), ("-german", LangType.De), ("-russian", LangType.Ru), ("-japanese", LangType.Ja) }.Select(it =>
            new Entry(name + it.Item1, () => MenuScenes.Start(it.Item2), UntilFirstPage, stage => Say(stage, tab, place)));

    /// <summary>Selects one of the player's slots for emojis or phrases, and then an item for this slot.</summary>
    /// <param name="stage">The stage, with the home page open.</param>
    /// <param name="tab">Name of the wardrobe's tab: "Emoji" or "Phrase".</param>
    /// <param name="place">Index of the slot.</param>
    /// <param name="pick">Emoji or phrase to click, or 0 for none.</param>
    /// <param name="isOwned">Whether the player owns the item.</param>
    /// <param name="isTwice">Whether to click the item a second time.</param>
    private static void Say(HeadlessStage stage, string tab, int place, int pick = 0, bool isOwned = true, bool isTwice = false)
    {
        var items = ProfileManager.Profile.CustomizationProfile;
        foreach (var mood in moods) items.AddNewEmoji(mood);
        foreach (var phrase in phrases) items.AddNewPhrase(phrase);
        items.currentCustomization.SetEmoji([.. moods, EmojiType.None]);
        items.currentCustomization.SetPhrases([.. phrases, PhraseType.None]);

        if (pick > 0 && isOwned)
        {
            foreach (int mood in new[] { pick, (int)EmojiType.EmojiDummyJoyMiss })
                items.AddNewCustomization(CustomizeItemType.Emoji, mood);
        }
        Open(stage, tab);
        stage.Stage.FindAll<Button>().Where(static button => button.Object.Name == "Place").ElementAt(place).Click();
        stage.Run(UntilSettled);
        if (pick > 0) Touch(stage, pick);
        if (isTwice) Touch(stage, pick);
    }

    /// <summary>Clicks an item in the item list.</summary>
    private static void Touch(HeadlessStage stage, int item)
    {
        stage.Stage.FindAll<CustomizeWindow>().First().GetIconPanel(item)!.Button.Click();
        stage.Run(UntilSettled);
    }

    /// <summary>Drags a phrase towards another slot, and keeps the mouse button pressed.</summary>
    private static void Carry(HeadlessStage stage)
    {
        Say(stage, "Phrase", 2);
        var places = stage.Stage.FindAll<Button>().Where(static button => button.Object.Name == "Place").Select(static button => button.Rect).ToArray();
        stage.Carry(Canvas.MiddleOf(places[2]), Canvas.MiddleOf(places[4]));
    }

    /// <summary>Opens the wardrobe.</summary>
    /// <param name="stage">The stage, with the home page open.</param>
    /// <param name="tab">Name of the tab to open, or null for the first one.</param>
    /// <param name="pick">Index of the slot to click in the item list, or -1 for none.</param>
    public static void Open(HeadlessStage stage, string? tab, int pick = -1)
    {
        foreach (var (kind, id) in found) ProfileManager.Profile.CustomizationProfile.AddNewCustomization(kind, id);
        UiController.Close(BottomMainUI.PageName);
        UiController.Open(CustomizeScreen.PageName);
        stage.Run(UntilSettled);

        var page = UiController.GetPanel(CustomizeScreen.PageName)!.Object;
        if (tab is not null) page.GetAllInChildren<Button>().First(button => button.Object.Name == tab).Click();
        stage.Run(UntilSettled);
        if (pick >= 0) page.GetAllInChildren<Button>().Where(static button => button.Object.Name == "Slot").ElementAt(pick).Click();
        stage.Run(UntilSettled);
    }
}
