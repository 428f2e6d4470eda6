/*
 * Opens the chests page with a fixed stock of chests and then clicks, scrolls or buys to reach the
 * state to be pictured. Show writes the shop and profile data, opens the page on Chest3, waits for
 * its row to expand and runs the entry's action. The helpers count on this: CollapseRow clicks the
 * Chest3 card, while SelectItem needs the row still expanded. The entry "chests-two" bypasses Show
 * and reaches the page through the menu's chest button.
 */
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Rewards;
using Kelthorn.Shop;
using Kelthorn.Texts;
using Tamsel.UI;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery screenshots of the chests page.</summary>
internal static class ChestScenes
{
    private const double SecondsToHomePage = 4, SecondsToExpand = 2, SecondsToSettle = 1;

    public static readonly IReadOnlyList<Entry> Entries =
    [
        Show("chests", CollapseRow),
        Show("chests-unrolled"),
        Show("chests-russian", CollapseRow, LangType.Ru),
        Show("chests-german", null, LangType.De),
        Show("chests-japanese", CollapseRow, LangType.Ja),
        Show("chests-sticker", static stage => SelectItem(stage, 27)),
        Show("chests-sticker-turned", static stage =>
        {
            SelectItem(stage, 27);
            // Drags 240 units sideways at a constant height and keeps holding, so the sticker is
            // pictured while turned.
            stage.DragAndHold(new(100, 300), new(340, 300));
        }),
        Show("chests-mood", static stage => SelectItem(stage, 32), LangType.Ru),
        Show("chests-words", static stage => SelectItem(stage, 39), LangType.De),
        Show("chests-dust", static stage => SelectItem(stage, 44)),
        new("chests-two", static () => MenuScenes.Start(), SecondsToHomePage, static stage =>
        {
            foreach (var chest in new[] { ChestType.Chest1, ChestType.Chest2 }) ChestProfile.SetChestValue(chest, 1);
            stage.Click(UiController.GetPanel<BottomMainUI>(BottomMainUI.PageName)!.ChestButton.Rect, 0);
            stage.Run(SecondsToExpand);
        }),
        Show("chests-none", static stage =>
        {
            CollapseRow(stage);
            MenuScenes.Click(stage, static button => button.Object.Name == "Reason");
        }),
        Show("chests-bought", static stage => Buy(stage, 1.3)),
        Show("chests-bought-reward", static stage => Buy(stage, 5)),
        Show("chests-rates", ShowRates),
        Show("chests-rates-russian", ShowRates, LangType.Ru),
        Show("chests-rates-german", ShowRates, LangType.De),
        Show("chests-rates-japanese", ShowRates, LangType.Ja),
        Show("chests-rates-plain", static stage => ShowRates(stage, ChestType.Chest_tutor_lvlUP)),
    ];

    private static Entry Show(string name, Action<HeadlessStage>? play = null, LangType language = LangType.En) => new(
        name, () => MenuScenes.Start(language), SecondsToHomePage, stage =>
        {
            ShopState.Data.ChestSectionsStack = new([[ChestType.Chest1, ChestType.Chest4], [ChestType.Chest2, ChestType.Chest3]]);
            // The reset is set relative to the current time, about 14 hours and 20 minutes ago, so
            // the time that has passed is the same whenever the gallery runs.
            ShopState.Data.ChestSectionLastReset = TimeManager.UtcNow.AddHours(-14.33);
            foreach (var (chest, count) in new[] { (ChestType.Chest3, 3), (ChestType.Chest4, 1), (ChestType.Chest2, 12) })
            {
                // Chest3 gets 10 * 3 - 8 = 22 points and Chest4 gets 10 * 1 - 8 = 2. Chest2 has 12
                // chests, for which the formula would give 112, so it gets 50 instead.
                ChestProfile.AddMilestoneProgress(chest, chest == ChestType.Chest2 ? 50 : 10 * count - 8);
                // Marks the milestones already reached as received, so the page doesn't open with
                // their rewards outstanding. The progress must be added first, because it is read
                // back here.
                ChestProfile.AddReceivedGoals(chest, Find(chest).Milestones.GetAchievedMilestones(ChestProfile.GetMilestoneProgress(chest)));
                ChestProfile.SetChestValue(chest, count);
            }

            // The page opens only after all the data is in place, so it shows the prepared stock
            // from the start.
            ChestsScreen.Open(ChestType.Chest3);
            stage.Run(SecondsToExpand);
            play?.Invoke(stage);
        });

    private static ChestSettings Find(ChestType chest) => Content.SettingsProvider.GetChestSettings(chest)!;

    /// <summary>Collapses the selected chest's row, which hides its items.</summary>
    private static void CollapseRow(HeadlessStage stage)
    {
        stage.Stage.FindAll<Button>().First(static button => button.Object.Path.EndsWith("Chest3/Card", StringComparison.Ordinal)).Click();
        stage.Run(SecondsToSettle);
    }

    /// <summary>Scrolls a chest's item list to the row with the given index and selects the item in the centre of that row.</summary>
    private static void SelectItem(HeadlessStage stage, int row)
    {
        const float rowHeight = 148;
        var list = stage.Stage.FindAll<ScrollView>().First(static list => list.Object.Name == "List");
        // Puts the middle of the row in the middle of the viewport. With a viewport 600 high, row
        // 27 gives 27 * 148 - 300 + 74 = 3770. The row height has to match the list's own layout.
        float centredOffset = row * rowHeight - list.Viewport.Height / 2 + rowHeight / 2;
        list.Content.AnchoredPosition = new(0, Math.Min(centredOffset, list.Content.Height - list.Viewport.Height));
        stage.Run(SecondsToSettle);

        // Measures how far the row is from the centre after scrolling. This is 0 unless the end of
        // the list stopped the scroll: at an offset of 3700 in the same example, row 27 is 4070 -
        // 3700 - 300 = 70 below the centre. World Y points up, so the distance is subtracted.
        float distance = row * rowHeight + rowHeight / 2 - list.Content.AnchoredPosition.Y - list.Viewport.Height / 2;
        var centre = list.Viewport.ToWorld(new(list.Viewport.Rect.Center - new Vector2(0, distance), 0));
        // Takes the slot nearest to the computed point, as slots share one name. Without any slot
        // MinBy returns null and the click throws.
        stage.Stage.FindAll<Button>()
            .Where(static button => button.Object.Name == "Slot")
            .MinBy(button => Vector3.Distance(button.Rect.Position, centre))!.Click();
        stage.Run(SecondsToSettle);
    }

    /// <summary>
    /// This overload fits the action type that Show expects, so entries can pass the method by
    /// name.
    /// </summary>
    private static void ShowRates(HeadlessStage stage) => ShowRates(stage, ChestType.Chest3);

    private static void ShowRates(HeadlessStage stage, ChestType chest)
    {
        CollapseRow(stage);
        ChestInfoPopup.Open(Find(chest));
        stage.Run(SecondsToSettle);
    }

    /// <summary>Buys ten chests, enough to reach a milestone, and then runs the game for the given number of seconds.</summary>
    private static void Buy(HeadlessStage stage, double seconds)
    {
        CollapseRow(stage);
        // Adds to the 22 points from Show, which makes 32 and passes a further milestone. Progress
        // and stock change before the purchase is shown.
        ChestProfile.AddMilestoneProgress(ChestType.Chest3, 10);
        ChestProfile.AddChestValue(ChestType.Chest3, 10, ChestGainSource.Store);
        ChestsScreen.ShowPurchase(ChestType.Chest3, 10, 0.4f);
        stage.Run(seconds);
    }
}
