using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Rewards;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Shop;

/// <summary>Says how much is missing, and offers lots of the shop that bring it.</summary>
public sealed class NotEnoughResPopup : UIScript
{
    public const string PageName = "NotEnoughResPopup";

    private const float Width = 1120, ShelfHeight = 500, ButtonWidth = 440, ButtonHeight = 84, CloseDelay = 1.5f;
    private const int Shown = 3;

    private readonly Parts parts;
    private ResourceType resource;
    private int missing;
    private Action? onClosed;

    private NotEnoughResPopup(Parts parts)
    {
        this.parts = parts;
        parts.ToShop.Clicked += () =>
        {
            onClosed = null;
            ShopScreen.GoTo(resource);
        };
        var panel = parts.Frame.Object.Get<UiPanel>()!;
        panel.OnHideStarted += _ => ExtraLayerUI.I.HidePurse(resource);
        panel.OnHidden += _ =>
        {
            var then = onClosed;
            onClosed = null;
            then?.Invoke();
        };
    }

    public static void Build(UiController pages)
    {
        NotEnoughResPopup? made = null;
        var make = new PageMaker(PaperWorld.Castle);
        var popup = make.Popup(pages, PageName, "lbl_description1_selecet_resource_pupop", Width);
        popup.FollowStrip(make, () => made?.resource == ResourceType.Coins ? Style.Gold : Style.Frost);
        popup.Title.Object.Get<LayoutElement>()!.Flexible = 0;
        var top = (RectTransform)popup.Title.Transform.Parent!;
        top.Object.Get<HorizontalLayout>()!.Spacing = 12;
        var signs = new[] { ResourceType.Coins, ResourceType.Gems }.ToDictionary(static resource => resource, resource =>
        {
            var sign = make.Paper.Icon(top, GamePictures.IconOf(resource)!.Value);
            sign.Rect.SizeDelta = new(44);
            return sign.Object;
        });
        var shelf = make.Paper.Paint(popup.Card, "Shelf", static (p, s) => p.Hole(p.World.Tone(6.1f), 8, Shape.Box(0, 0, s.X, s.Y, 26)), "shelf", overhang: 0);
        shelf.Object.Add(new HorizontalLayout { Spacing = StallParts.Pad, Padding = new(StallParts.Pad, StallParts.Pad, StallParts.Pad, StallParts.Pad), Stretches = true });
        shelf.Object.Add(new LayoutElement { PreferredHeight = ShelfHeight });
        ShopLotUI[] lots = [.. Enumerable.Range(0, Shown).Select(_ => ShopLotUI.Build(make, shelf.Rect))];
        foreach (var lot in lots) lot.Object.Add(new LayoutElement { PreferredWidth = 0, Flexible = 1 });
        var foot = new SceneObject("Foot", popup.Card).Rect;
        foot.Object.Add(new HorizontalLayout { Alignment = new(0.5f) });
        var toShop = make.Button(foot, "lbl_toshop");
        toShop.Rect.SizeDelta = new(ButtonWidth, ButtonHeight);
        made = popup.Object.Add(new NotEnoughResPopup(new(popup, signs, lots, foot.Object, toShop)));
    }

    /// <summary>
    /// Offers more of a resource of which the player has too little. If he can't pay a lot that covers what is missing, the tip at his purse says instead where more
    /// comes from: so he is never sent round in a circle.
    /// </summary>
    /// <param name="onClosed">Leads back to what he wanted to pay, unless he has gone to the shop.</param>
    public static void Show(ResourceType resource, int missing, Action? onClosed = null)
    {
        if (UiController.GetPanel<NotEnoughResPopup>(PageName) is not { } popup || !CanHelp(resource, missing))
        {
            CurrencyManager.I.ShowNotEnough(resource);
            return;
        }
        (popup.resource, popup.missing, popup.onClosed) = (resource, missing, onClosed);
        popup.SetLots(FindLots(resource));
        UiController.Open(PageName);
    }

    /// <summary>There is a lot that covers what is missing, and the player can pay it.</summary>
    public static bool CanHelp(ResourceType resource, int missing) => FindLots(resource).Any(lot => Covers(lot, missing) && lot.CanAfford());

    protected override void OnEnabled()
    {
        ShopLot.AnyLotBought += OnBought;
        ExtraLayerUI.I.ShowPurse(resource);
    }

    protected override void OnDisabled() => ShopLot.AnyLotBought -= OnBought;

    private static IReadOnlyList<ShopLot> FindLots(ResourceType resource) =>
        [.. (ShopState.FindStall(ShopScreen.SectionOf(resource))?.GetLots() ?? []).Where(lot => lot.Payment is not null && lot.LotContent == $"{resource}").OrderBy(AmountOf)];

    private static int AmountOf(ShopLot lot) => lot.Contents[0].Count;

    private static bool Covers(ShopLot lot, int missing) => AmountOf(lot) >= missing;

    /// <summary>The smallest that is enough, and its neighbours: larger ones if there are any.</summary>
    private void SetLots(IReadOnlyList<ShopLot> lots)
    {
        LocalizationItem.Set(parts.Frame.Title, $"[lbl_description1_selecet_resource_pupop] {NumberFormatHelper.Format(missing)}");
        foreach (var (own, sign) in parts.Signs) sign.SetActive(own == resource);
        parts.Foot.SetActive(!UiController.IsPageShown(VersusScreen.PageName));
        var enough = lots.First(lot => Covers(lot, missing) && lot.CanAfford());
        int first = Math.Clamp(lots.ToList().FindIndex(lot => Covers(lot, missing)), 0, Math.Max(0, lots.Count - Shown));
        for (int i = 0; i < Shown; i++)
        {
            bool exists = first + i < lots.Count;
            parts.Lots[i].Object.SetActive(exists);
            if (!exists) continue;
            var lot = lots[first + i];
            parts.Lots[i].Show(lot, LotFace.Of(lot) with { IsGold = lot == enough, IsFaint = !lot.CanAfford() });
        }
    }

    /// <summary>It is his already: it flies into the purse, and he goes on where he was.</summary>
    private void OnBought(ShopLot lot)
    {
        if (lot.Contents[0] is not ResourceRewardData bought || bought.Item != resource) return;
        int now = Profile.ProfileManager.GetResource(resource);
        ExtraLayerUI.I.FindShown(resource)?.PlayAddResourceAnimation(now - bought.Count, now, Object.Rect.Position, resourceDelay: false, hideWithEndAnimation: false);
        RunDelayed(CloseDelay, static () => UiController.Close(PageName));
    }

    private sealed record Parts(PopupFrame Frame, IReadOnlyDictionary<ResourceType, SceneObject> Signs, IReadOnlyList<ShopLotUI> Lots, SceneObject Foot, Button ToShop);
}
