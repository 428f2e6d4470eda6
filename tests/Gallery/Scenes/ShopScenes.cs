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

/// <summary>Gallery pictures of the shop and its popups.</summary>
internal static class ShopScenes
{
    private const double UntilFirstPage = 4, UntilOpen = 2, UntilSettled = 1;

    public static readonly IReadOnlyList<Entry> Entries =
    [
        .. InAllScripts("shop", static _ => { }),
        .. InAllScripts("shop-coins", static _ => ShopScreen.FocusSection(PriceCurrency.Coins)),
        .. InAllScripts("shop-confirm", static _ => Ask(ShopState.Stalls[3].GetLots()[1])),
        .. InAllScripts("shop-gems", static stage => Lack(stage, ResourceType.Gems, 54)),
        Show("shop-confirm-cards", static _ => Ask(ShopState.Stalls[1].GetLots()[0])),
        Show("shop-confirm-coins", static _ => Ask(ShopState.FindStall(PriceCurrency.Coins)!.GetLots()[2])),
        Show("shop-confirm-phrase", static _ =>
        {
            ShopState.Data.ShownDustShopSkins[1] = new(CustomizeItemType.Phrase, (int)PhraseType.PhraseImpatience2);
            Ask(ShopState.Stalls[3].GetLots()[1]);
        }),
        Show("shop-bought", static stage =>
        {
            Ask(ShopState.Stalls[3].GetLots()[1]);
            stage.Run(UntilSettled);
            MenuScenes.Click(stage, PaperControls.IsGold);
        }),
        .. InAllScripts("chest-confirm", static _ => OverlayPopupController.I.ShowPopup(OverlayPopupType.PurchaseChestConfirm, ChestType.Chest3)),
        Show("shop-missing-coins", static stage => Lack(stage, ResourceType.Coins, 700)),
        Show("shop-scrolling", static _ => { }, moves: Scroll),
        Show("key-exchange", static _ => OverlayPopupController.I.ShowPopup(OverlayPopupType.KeyExchange)),
    ];

    /// <summary>Creates gallery entries in the languages with the longest words and the most characters.</summary>
    private static IEnumerable<Entry> InAllScripts(string name, Action<HeadlessStage> play)
    {
        yield return Show(name, play);
        yield return Show($"{name}-german", play, LangType.De);
        yield return Show($"{name}-russian", play, LangType.Ru);
        yield return Show($"{name}-japanese", play, LangType.Ja);
    }

    private static Entry Show(string name, Action<HeadlessStage> play, LangType language = LangType.En, Func<int, InputEvent[]>? moves = null) => new(
        name, () => MenuScenes.Start(language), UntilFirstPage, stage =>
        {
            FillStalls();
            ShopScreen.GoTo(PriceCurrency.Any);
            stage.Run(UntilOpen);
            play(stage);
            stage.Run(UntilSettled);
        }) { Moves = moves };

    /// <summary>Returns the mouse input of a frame. Over many frames, the mouse flings the shop back and forth.</summary>
    private static InputEvent[] Scroll(int frame)
    {
        const int turn = 90;
        const int each = 45;
        const int held = 25;
        const int step = 50;

        bool isBack = frame / turn % 2 == 1;
        int part = frame % each;
        Vector2 At(int way) => new(isBack ? 200 + way * step : 1700 - way * step, 500);
        return part switch
        {
            0 => [new InputEvent.MouseButton(0, true, At(0))],
            < held => [new InputEvent.PointerMoved(At(part))],
            held => [new InputEvent.MouseButton(0, false, At(part - 1))],
            _ => [],
        };
    }

    /// <summary>Fills the shop with lots, some of which the player has already taken or seen.</summary>
    private static void FillStalls()
    {
        foreach (var stall in ShopState.Stalls.OfType<TimedStall>()) stall.CheckTimer();
        ProfileManager.Profile.ResourcesValue[ResourceType.Dust] = 1280;
        ProfileManager.Profile.ResourcesValue[ResourceType.Keys] = 12;
        var shop = ShopState.Data;
        shop.SavedFreeShopLots = [Free("Coins"), Free("Gems", taken: true), Free("NormalRes", "YewStave"), Free("Dust")];
        shop.ShownDustShopSkins = [Skin("HatChina"), Skin("OverheadHorns"), Skin("HatRomanHelmetSilver"), Skin("GlassesRoundGold")];
        shop.ShownGemsShopSkins = [Skin("Beard10"), Skin("HatNoirBrown"), Skin("OverheadHornsFire"), Skin("HatKingCrown")];
        shop.ChestSectionsStack = new([[ChestType.Chest1, ChestType.Chest4], [ChestType.Chest3, ChestType.Chest2]]);
        shop.FreeSectionLastReset = TimeManager.UtcNow.AddHours(-8.3);
        shop.ShownDustShopSkins[3].GetCustomizationItemState(ProfileManager.Profile)!.Unlocked = true;
        foreach (var stall in ShopState.Stalls.Take(3)) ShopState.MarkSectionSeen(stall.Section.SectionName);

        static FreeLotData Free(string type, string? content = null, bool taken = false) =>
            new() { Type = type, LotContent = content ?? type, IsClaimed = taken };

        static SkinObject Skin(string name)
        {
            var item = new[] { CustomizeItemType.Hat, CustomizeItemType.Glasses, CustomizeItemType.Beard }
                .SelectMany(static kind => CustomizationItemSettings.Of(kind).GetItems()).First(item => item.Name == name);
            return new(item.CustomizationItemType, item.BaseType);
        }
    }

    /// <summary>Opens the popup in which the player confirms a purchase.</summary>
    private static void Ask(ShopLot lot) => OverlayPopupController.I.ShowPopup(OverlayPopupType.PurchaseConfirm, lot);

    /// <summary>Opens the popup that says how much of a resource is missing for a purchase.</summary>
    private static void Lack(HeadlessStage stage, ResourceType resource, int missing)
    {
        ShopScreen.FocusSection(PriceCurrency.Coins);
        stage.Run(UntilSettled);
        NotEnoughResPopup.Show(resource, missing);
    }
}
