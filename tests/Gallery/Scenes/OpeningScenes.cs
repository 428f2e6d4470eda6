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

/// <summary>Gallery screenshots of the popups for opening chests and gifts.</summary>
internal static class OpeningScenes
{
    private const double SecondsToHomePage = 4;

    /// <summary>Time from opening a chest or gift until its cards are spread out, in seconds.</summary>
    private const double SecondsToSpread = 2;

    /// <summary>Time that a card takes to turn over, in seconds.</summary>
    private const double SecondsToTurn = 1.4;

    public static readonly IReadOnlyList<Entry> Entries =
    [
        .. from chest in SettingsProvider.GetChestMainSettings().ChestsInGame select Show($"opening-{chest.Type}", () => Open(chest.Type), SecondsToSpread),
        .. from gift in Enum.GetValues<GiftType>() select Show($"opening-{gift}", () => GiftOpeningPopup.Open(gift), SecondsToSpread),
        Show("opening-film", static () => Open(ChestType.Chest4), ShowSnapshots),
        Show("opening-turning", static () => Open(ChestType.Chest4), static stage => TurnCards(stage, 4, 0.25)),
        Show("opening-twice", OpenWithDuplicates, static stage => TurnCards(stage, 2, SecondsToTurn)),
        Show("opening-material", static () => GiftOpeningPopup.Open(GiftType.Gift3), static stage => TurnCards(stage, 3, 1.1)),
        Show("opening-coins", static () => GiftOpeningPopup.Open(GiftType.Gift4), static stage => TurnCards(stage, 5, 1.6)),
        Show("opening-finished", static () =>
        {
            FinishUpgrades();
            GiftOpeningPopup.Open(SettingsProvider.GetGiftSettings(GiftType.Gift4), arena: 8);
        }, TakeAll),
        Show("opening-all", static () => Open(ChestType.Chest4), TakeAll),
        Show("opening-all-russian", static () => GiftOpeningPopup.Open(GiftType.Royal), TakeAll, LangType.Ru),
        Show("opening-material-german", static () => GiftOpeningPopup.Open(GiftType.Gift3), static stage => TurnCards(stage, 3, SecondsToTurn), LangType.De),
        Show("opening-twice-japanese", OpenWithDuplicates, static stage => TurnCards(stage, 4, SecondsToTurn), LangType.Ja),
        Show("opening-bonus", static () =>
        {
            FakeAdService.EnableAdverts();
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
            Press(stage, KeyCode.Enter, SecondsToTurn);
        }),
    ];

    private static Entry Show(string name, Action open, double seconds) => Show(name, open, stage => stage.Run(seconds));

    private static Entry Show(string name, Action open, Action<HeadlessStage> play, LangType language = LangType.En) =>
        new(name, () => MenuScenes.Start(language), SecondsToHomePage, stage =>
        {
            open();
            play(stage);
        });

    private static void Open(ChestType chest)
    {
        ChestProfile.AddChestValue(chest, 1, ChestGainSource.CheatPanel);
        ChestOpeningPopup.Open(SettingsProvider.GetChestSettings(chest)!);
    }

    /// <summary>Opens a chest for a player who already owns every item that it can contain.</summary>
    private static void OpenWithDuplicates()
    {
        var items = SettingsProvider.GetChestSettings(ChestType.Chest4)!.RewardItems;
        RewardLedger.Grant(items.Select(static item => new CustomizeRewardData(item.GetItemData())));
        Open(ChestType.Chest4);
    }

    /// <summary>Raises all upgrades to their maximum level, except the epic ones: the bow and the epic arrows.</summary>
    public static void FinishUpgrades()
    {
        var gear = SettingsProvider.GetUpgradeSettings().NonArrowUpgrades.Select(static gear => new Upgrade(gear.Type));
        foreach (var upgrade in gear.Concat(Upgrade.Arrows))
            if (upgrade.Rarity != RarityType.Epic)
                ProfileManager.SetUpgradeItemLevel(upgrade.Item, upgrade.MaxLevel, upgrade.Arrow);
    }

    /// <summary>Turns over the given number of cards, and then runs the game for the given number of seconds.</summary>
    private static void TurnCards(HeadlessStage stage, int cards, double seconds)
    {
        stage.Run(SecondsToSpread);
        for (int i = 1; i < cards; i++) Press(stage, KeyCode.Enter, 0.5);
        Press(stage, KeyCode.Enter, seconds);
    }

    private static void TakeAll(HeadlessStage stage)
    {
        stage.Run(SecondsToSpread);
        Press(stage, KeyCode.Escape, 1);
    }

    private static void Press(HeadlessStage stage, KeyCode key, double seconds) => stage.Press(key, seconds);

    /// <summary>Replaces the screen with a grid of 16 snapshots from the first 1.6 seconds of a chest opening.</summary>
    private static void ShowSnapshots(HeadlessStage stage)
    {
        const int columns = 4;
        const double step = 0.1;
        var grid = Paper.Render(PaperWorld.Castle, paper =>
        {
            for (int i = 0; i < columns * columns; i++)
            {
                stage.Run(step);
                using var snapshot = stage.Stage.Renderer.Snapshot(1f / columns);
                paper.Canvas.DrawImage(snapshot, i % columns * Style.W / columns, i / columns * Style.H / columns, SKSamplingOptions.Default);
            }
        });

        var sketch = new Sketch { Drawer = (canvas, size) => canvas.DrawImage(grid, SKRect.Create(size.X, size.Y), SKSamplingOptions.Default) };
        new SceneObject("Film", Canvas.Create(order: 99).Rect).Add(sketch).Rect.Stretch();
    }
}
