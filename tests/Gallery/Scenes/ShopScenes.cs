/*
 * Builds gallery entries for the shop page, its purchase and missing-resource popups, and the key
 * exchange. Show sets the order for each entry: FillShop writes sample data into the shared
 * ShopState and profile, the shop page opens and gets time to appear, the scene's own action runs,
 * and the stage settles before the screenshot. Scenes pick lots by position in ShopState.Stalls,
 * so they depend on the order of the stalls and on the lists that FillShop writes. One entry also
 * supplies mouse input for each frame, which scrolls the page.
 */
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Shop;
using Kelthorn.Texts;
using Kelthorn.Ui;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery screenshots of the shop and its popups.</summary>
internal static class ShopScenes
{
    /// <summary>
    /// SecondsToOpen passes before a scene's action and SecondsToSettle after it. Scenes with two
    /// steps also wait SecondsToSettle between them, so "shop-bought" runs for 2 + 1 + 1 seconds,
    /// plus the click.
    /// </summary>
    private const double SecondsToHomePage = 4, SecondsToOpen = 2, SecondsToSettle = 1;

    public static readonly IReadOnlyList<Entry> Entries =
    [
        .. CreateEntries("shop", static _ => { }),
        .. CreateEntries("shop-coins", static _ => ShopScreen.FocusSection(PriceCurrency.Coins)),
        .. CreateEntries("shop-confirm", static _ => ShowPurchasePopup(ShopState.Stalls[3].GetLots()[1])),
        .. CreateEntries("shop-gems", static stage => ShowMissingResource(stage, ResourceType.Gems, 54)),
        Show("shop-confirm-cards", static _ => ShowPurchasePopup(ShopState.Stalls[1].GetLots()[0])),
        Show("shop-confirm-coins", static _ => ShowPurchasePopup(ShopState.FindStall(PriceCurrency.Coins)!.GetLots()[2])),
        Show("shop-confirm-phrase", static _ =>
        {
            // Replaces the second dust skin from FillShop before GetLots is called, so that lot 1
            // of stall 3 is built from the phrase. This relies on that stall listing its lots in
            // the order of ShownDustShopSkins.
            ShopState.Data.ShownDustShopSkins[1] = new(CustomizeItemType.Phrase, (int)PhraseType.PhraseImpatience2);
            ShowPurchasePopup(ShopState.Stalls[3].GetLots()[1]);
        }),
        Show("shop-confirm-mood", static _ =>
        {
            ShopState.Data.ShownDustShopSkins[1] = new(CustomizeItemType.Emoji, (int)EmojiType.EmojiDummyApple);
            ShowPurchasePopup(ShopState.Stalls[3].GetLots()[1]);
        }),
        Show("shop-bought", static stage =>
        {
            ShowPurchasePopup(ShopState.Stalls[3].GetLots()[1]);
            // The popup needs time to open before its gold button can be found and clicked.
            stage.Run(SecondsToSettle);
            MenuScenes.Click(stage, PaperControls.IsGold);
        }),
        .. CreateEntries("chest-confirm", static _ => OverlayPopupController.I.ShowPopup(OverlayPopupType.PurchaseChestConfirm, ChestType.Chest3)),
        Show("shop-missing-coins", static stage => ShowMissingResource(stage, ResourceType.Coins, 700)),
        Show("shop-scrolling", static _ => { }, moves: Scroll),
        Show("key-exchange", static _ => OverlayPopupController.I.ShowPopup(OverlayPopupType.KeyExchange)),
    ];

    /// <summary>Creates the same gallery entry in English and in the languages most likely to break the layout.</summary>
    private static IEnumerable<Entry> CreateEntries(string name, Action<HeadlessStage> play)
    {
        yield return Show(name, play);
        yield return Show($"{name}-german", play, LangType.De);
        yield return Show($"{name}-russian", play, LangType.Ru);
        yield return Show($"{name}-japanese", play, LangType.Ja);
    }

    /// <summary>
    /// The moves function is stored with the entry as MeasuredInput and is not called here. It
    /// stays null for scenes without continuous input.
    /// </summary>
    private static Entry Show(string name, Action<HeadlessStage> play, LangType language = LangType.En, Func<int, InputEvent[]>? moves = null) => new(
        name, () => MenuScenes.Start(language), SecondsToHomePage, stage =>
        {
            // Must come before the page opens, so that the page and the scene's action both find
            // the sample lots.
            FillShop();
            ShopScreen.GoTo(PriceCurrency.Any);
            stage.Run(SecondsToOpen);
            play(stage);
            stage.Run(SecondsToSettle);
        }) { MeasuredInput = moves };

    /// <summary>
    /// Returns the mouse input for the frame with the given index. Over many frames, this flings the shop page back and forth.
    /// </summary>
    private static InputEvent[] Scroll(int frame)
    {
        // Must be a multiple of framesPerFling. Otherwise the direction would change in the middle
        // of a drag and the pointer would jump across the page.
        const int framesPerDirection = 90;
        const int framesPerFling = 45;
        const int dragFrames = 25;
        const int pixelsPerFrame = 50;

        // Frames 0 to 89 drag left, 90 to 179 drag right, and 180 starts over: 180 / 90 is 2, and
        // 2 % 2 is 0.
        bool isBack = frame / framesPerDirection % 2 == 1;
        int flingFrame = frame % framesPerFling;
        Vector2 At(int frames) => new(isBack ? 200 + frames * pixelsPerFrame : 1700 - frames * pixelsPerFrame, 500);
        // In a leftward fling, frame 0 presses at x = 1700, frames 1 to 24 move 50 pixels each
        // down to x = 500, and frame 25 releases. The release repeats the position of frame 24, so
        // it adds no movement of its own. Frames 26 to 44 send nothing, which leaves the page to
        // coast until the next press.
        return flingFrame switch
        {
            0 => [new InputEvent.MouseButton(0, true, At(0))],
            < dragFrames => [new InputEvent.PointerMoved(At(flingFrame))],
            dragFrames => [new InputEvent.MouseButton(0, false, At(flingFrame - 1))],
            _ => [],
        };
    }

    /// <summary>Fills the shop with sample items. Some are already claimed or owned, and some sections are marked as seen.</summary>
    private static void FillShop()
    {
        // Timers are checked before the sample data is written, so that anything a check changes
        // in the fields below is overwritten.
        foreach (var stall in ShopState.Stalls.OfType<TimedStall>()) stall.CheckTimer();
        ProfileManager.Profile.ResourcesValue[ResourceType.Dust] = 1280;
        ProfileManager.Profile.ResourcesValue[ResourceType.Keys] = 12;
        var shop = ShopState.Data;
        shop.SavedFreeShopLots = [Free("Coins"), Free("Gems", taken: true), Free("NormalRes", "YewStave"), Free("Dust")];
        shop.ShownDustShopSkins = [Skin("HatChina"), Skin("OverheadHorns"), Skin("HatRomanHelmetSilver"), Skin("GlassesRoundGold")];
        shop.ShownGemsShopSkins = [Skin("Beard10"), Skin("HatNoirBrown"), Skin("OverheadHornsFire"), Skin("HatKingCrown")];
        shop.ChestSectionsStack = new([[ChestType.Chest1, ChestType.Chest4], [ChestType.Chest3, ChestType.Chest2]]);
        shop.FreeSectionLastReset = TimeManager.UtcNow.AddHours(-8.3);
        // Index 3 is GlassesRoundGold in the list above, which makes it the owned item. Reordering
        // that list changes which skin appears as owned.
        shop.ShownDustShopSkins[3].GetCustomizationItemState(ProfileManager.Profile)!.Unlocked = true;
        foreach (var stall in ShopState.Stalls.Take(3)) ShopState.MarkSectionSeen(stall.Section.SectionName);

        // The content defaults to the type, so Free("Coins") uses "Coins" for both, while
        // "NormalRes" has to name its resource.
        static FreeLotData Free(string type, string? content = null, bool taken = false) =>
            new() { Type = type, LotContent = content ?? type, IsClaimed = taken };

        static SkinObject Skin(string name)
        {
            // Looks through hats, then glasses, then beards, and takes the first item with this
            // name. A name found in none of them throws, so a renamed item stops the scene.
            var item = new[] { CustomizeItemType.Hat, CustomizeItemType.Glasses, CustomizeItemType.Beard }
                .SelectMany(static kind => CustomizationItemSettings.Of(kind).GetItems()).First(item => item.Name == name);
            return new(item.CustomizationItemType, item.BaseType);
        }
    }

    /// <summary>Opens the popup that asks the player to confirm the purchase of a shop item.</summary>
    private static void ShowPurchasePopup(ShopLot lot) => OverlayPopupController.I.ShowPopup(OverlayPopupType.PurchaseConfirm, lot);

    /// <summary>
    /// Scrolls to the shop's coins section, and then opens the popup that says how much of a resource the player is missing.
    /// </summary>
    private static void ShowMissingResource(HeadlessStage stage, ResourceType resource, int missing)
    {
        // The page scrolls and settles first, so that the popup opens over the coins section. The
        // missing amount is the caller's number and is not worked out from the balances set in
        // FillShop.
        ShopScreen.FocusSection(PriceCurrency.Coins);
        stage.Run(SecondsToSettle);
        NotEnoughResPopup.Show(resource, missing);
    }
}
