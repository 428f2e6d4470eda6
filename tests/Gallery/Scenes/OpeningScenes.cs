using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Tests;
using Kelthorn.Texts;
using SkiaSharp;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery pictures of the popups in which chests and gifts are opened.</summary>
internal static class OpeningScenes
{
    private const double UntilFirstPage = 4;

    /// <summary>Time until the cards are spread out, in seconds.</summary>
    private const double UntilFan = 2;

    /// <summary>Time until a card has been turned over, in seconds.</summary>
    private const double UntilTurned = 1.4;

    public static readonly IReadOnlyList<Entry> Entries =
    [
        .. from chest in SettingsProvider.GetChestMainSettings().ChestsInGame select Show($"opening-{chest.Type}", () => Open(chest.Type), UntilFan),
        .. from gift in Enum.GetValues<GiftType>() select Show($"opening-{gift}", () => GiftOpeningPopup.Open(gift), UntilFan),
        Show("opening-film", static () => Open(ChestType.Chest4), Film),
        Show("opening-turning", static () => Open(ChestType.Chest4), static stage => Turn(stage, 4, 0.25)),
        Show("opening-twice", OpenTwice, static stage => Turn(stage, 2, UntilTurned)),
        Show("opening-material", static () => GiftOpeningPopup.Open(GiftType.Gift3), static stage => Turn(stage, 3, 1.1)),
        Show("opening-coins", static () => GiftOpeningPopup.Open(GiftType.Gift4), static stage => Turn(stage, 5, 1.6)),
        Show("opening-finished", static () =>
        {
            FinishUpgrades();
            GiftOpeningPopup.Open(SettingsProvider.GetGiftSettings(GiftType.Gift4), arena: 8);
        }, TakeAll),
        Show("opening-all", static () => Open(ChestType.Chest4), TakeAll),
        Show("opening-all-russian", static () => GiftOpeningPopup.Open(GiftType.Royal), TakeAll, LangType.Ru),
        Show("opening-material-german", static () => GiftOpeningPopup.Open(GiftType.Gift3), static stage => Turn(stage, 3, UntilTurned), LangType.De),
        Show("opening-twice-japanese", OpenTwice, static stage => Turn(stage, 4, UntilTurned), LangType.Ja),
        Show("opening-bonus", static () =>
        {
            TrialMediation.Begin();
            ProfileManager.Profile.CurGiftRewardedVideoCountCardADS = 1;
            GiftOpeningPopup.Open(SettingsProvider.GetGiftSettings(GiftType.Gift2) with
            {
                CountCardADS = new Dictionary<RarityType, int> { [RarityType.Epic] = 1 },
                NumberResourcesCardADS = new Dictionary<RarityType, int> { [RarityType.Epic] = 3 },
                MinMaxCountResource = new Dictionary<RarityType, ValueData> { [RarityType.Epic] = new(3, 3) },
            }, arena: 1);
        }, static stage =>
        {
            TakeAll(stage);
            Press(stage, KeyCode.Enter, UntilTurned);
        }),
    ];

    private static Entry Show(string name, Action open, double seconds) => Show(name, open, stage => stage.Run(seconds));

    private static Entry Show(string name, Action open, Action<HeadlessStage> play, LangType language = LangType.En) =>
        new(name, () => MenuScenes.Start(language), UntilFirstPage, stage =>
        {
            open();
            play(stage);
        });

    private static void Open(ChestType chest)
    {
        ChestProfile.AddChestValue(chest, 1, ChestGainSource.CheatPanel);
        ChestOpeningPopup.Open(SettingsProvider.GetChestSettings(chest)!);
    }

    /// <summary>Opens a chest for a player who already owns all of its items.</summary>
    private static void OpenTwice()
    {
        var items = SettingsProvider.GetChestSettings(ChestType.Chest4)!.RewardItems;
        RewardLedger.Book(items.Select(static item => new CustomizeRewardData(item.GetItemData())));
        Open(ChestType.Chest4);
    }

    /// <summary>Raises all upgrades to their maximum level, except the epic ones: the bow and the epic arrows.</summary>
    public static void FinishUpgrades()
    {
        var gear = SettingsProvider.GetUpgradeSettings().NonArrowUpgrades.Select(static gear => new Upgrade(gear.Type));
        foreach (var thing in gear.Concat(Upgrade.Arrows))
            if (thing.Rarity != RarityType.Epic) ProfileManager.SetUpgradeItemLevel(thing.Item, thing.MaxLevel, thing.Arrow);
    }

    /// <summary>Turns over a number of cards. Then waits for a number of seconds.</summary>
    private static void Turn(HeadlessStage stage, int cards, double seconds)
    {
        stage.Run(UntilFan);
        for (int i = 1; i < cards; i++) Press(stage, KeyCode.Enter, 0.5);
        Press(stage, KeyCode.Enter, seconds);
    }

    private static void TakeAll(HeadlessStage stage)
    {
        stage.Run(UntilFan);
        Press(stage, KeyCode.Escape, 1);
    }

    private static void Press(HeadlessStage stage, KeyCode key, double seconds) => stage.Press(key, seconds);

    /// <summary>Replaces the picture with a grid of 16 snapshots from the first 1.6 seconds of an opening.</summary>
    private static void Film(HeadlessStage stage)
    {
        const int row = 4;
        const double step = 0.1;
        var film = Paper.Keep(PaperWorld.Castle, paper =>
        {
            for (int i = 0; i < row * row; i++)
            {
                stage.Run(step);
                using var moment = stage.Stage.Renderer.Snapshot(1f / row);
                paper.Canvas.DrawImage(moment, i % row * Style.W / row, i / row * Style.H / row, SKSamplingOptions.Default);
            }
        });

        var sketch = new Sketch { Drawer = (canvas, size) => canvas.DrawImage(film, SKRect.Create(size.X, size.Y), SKSamplingOptions.Default) };
        new SceneObject("Film", Canvas.Create(order: 99).Rect).Add(sketch).Rect.Stretch();
    }
}
