using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Rewards;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Shop;

/// <summary>Popup that tells the player how much of a resource is missing, and sells more of it.</summary>
public sealed class NotEnoughResPopup : UIScript
{
    public const string PageName = "NotEnoughResPopup";

    private const float Width = 1120, ShelfHeight = 500, ButtonWidth = 440, ButtonHeight = 84;

    /// <summary>Delay before the popup closes after a purchase, in seconds.</summary>
    private const float CloseDelay = 1.5f;

    /// <summary>Maximum number of shop items in the popup.</summary>
    private const int MaxLots = 3;

    private readonly Parts parts;
    private ResourceType resource;
    private int missingAmount;
    private Action? onClosed;

    private NotEnoughResPopup(Parts parts)
    {
        this.parts = parts;
        parts.ShopButton.Clicked += () => ShopScreen.GoTo(resource);
        var panel = parts.Frame.Object.Get<UiPanel>()!;
        panel.OnHideStarted += _ => ExtraLayerUI.I.HideTopBarCounter(resource);
        panel.OnHidden += _ =>
        {
            var then = onClosed;
            onClosed = null;
            then?.Invoke();
        };
    }

    public static void Build(UiController pages)
    {
        NotEnoughResPopup? instance = null;
        var make = new PageMaker(PaperWorld.Castle);
        var popup = make.Popup(pages, PageName, "lbl_description1_selecet_resource_pupop", Width);
        popup.AddChangingStrip(make, () => instance?.resource == ResourceType.Coins ? Style.Gold : Style.Frost);
        popup.Title.Object.Get<LayoutElement>()!.FlexWeight = 0;
        var top = (RectTransform)popup.Title.Transform.Parent!;
        top.Object.Get<HorizontalLayout>()!.Spacing = 12;

        var icons = new[] { ResourceType.Coins, ResourceType.Gems }.ToDictionary(static resource => resource, resource =>
        {
            var icon = make.Paper.Icon(top, GamePictures.IconOf(resource)!.Value);
            icon.Rect.SizeDelta = new(44);
            return icon.Object;
        });

        var shelf = make.Paper.Paint(
            popup.Card, "Shelf", static (p, s) => p.Hole(p.World.Tone(6.1f), 8, Shape.Box(0, 0, s.X, s.Y, 26)), "shelf", overhang: 0);
        shelf.Object.Add(new HorizontalLayout
        {
            Spacing = StallParts.Padding,
            Padding = new(StallParts.Padding, StallParts.Padding, StallParts.Padding, StallParts.Padding),
            Stretches = true,
        });
        shelf.Object.Add(new LayoutElement { PreferredHeight = ShelfHeight });
        ShopLotUI[] lots = [.. Enumerable.Range(0, MaxLots).Select(_ => ShopLotUI.Build(make, shelf.Rect))];
        foreach (var lot in lots) lot.Object.Add(new LayoutElement { PreferredWidth = 0, FlexWeight = 1 });

        var footer = new SceneObject("Foot", popup.Card).Rect;
        footer.Object.Add(new HorizontalLayout { Alignment = new(0.5f) });
        var shopButton = make.Button(footer, "lbl_toshop");
        shopButton.Rect.SizeDelta = new(ButtonWidth, ButtonHeight);

        instance = popup.Object.Add(new NotEnoughResPopup(new(popup, icons, lots, footer.Object, shopButton)));
    }

    /// <summary>
    /// Offers to sell more of a resource when the player has too little. If the player can't afford any shop item that covers the missing
    /// amount, the resource's counter shows a hint instead. Otherwise, players could be sent in circles between such popups.
    /// </summary>
    /// <param name="resource">Resource that the player needs.</param>
    /// <param name="missingAmount">Amount that the player lacks.</param>
    /// <param name="onClosed">
    /// Called after the popup has closed, to return to the interrupted purchase. Not called if the player goes to the shop.
    /// </param>
    public static void Show(ResourceType resource, int missingAmount, Action? onClosed = null)
    {
        if (UiController.GetPanel<NotEnoughResPopup>(PageName) is not { } popup || !HasAffordableLot(resource, missingAmount))
        {
            CurrencyManager.I.ShowNotEnough(resource);
            return;
        }
        // The popup may already be open for another resource.
        if (popup.parts.Frame.Object.Get<UiPanel>()!.IsShown) ExtraLayerUI.I.HideTopBarCounter(popup.resource);
        ExtraLayerUI.I.ShowTopBarCounter(resource);
        popup.resource = resource;
        popup.missingAmount = missingAmount;
        popup.onClosed = onClosed;
        popup.SetLots(FindLots(resource));
        UiController.Open(PageName);
    }

    /// <summary>Closes the popup if it is open, without returning to the interrupted purchase.</summary>
    public static void Cancel()
    {
        UiController.GetPanel<NotEnoughResPopup>(PageName)?.onClosed = null;
        if (UiController.IsPageOpen(PageName)) UiController.Close(PageName);
    }

    /// <summary>Returns whether the player can afford a shop item that covers the missing amount.</summary>
    public static bool HasAffordableLot(ResourceType resource, int missingAmount) =>
        FindLots(resource).Any(lot => Covers(lot, missingAmount) && lot.CanAfford());

    protected override void OnEnabled() => ShopLot.AnyLotBought += OnBought;

    protected override void OnDisabled() => ShopLot.AnyLotBought -= OnBought;

    /// <summary>Returns the shop items that sell a resource in exchange for another one, smallest amount first.</summary>
    private static IReadOnlyList<ShopLot> FindLots(ResourceType resource)
    {
        var lots = ShopState.FindStall(ShopScreen.GetSectionType(resource))?.GetLots() ?? [];
        return [.. lots.Where(lot => lot.Payment is not null && lot.LotContent == $"{resource}").OrderBy(AmountOf)];
    }

    private static int AmountOf(ShopLot lot) => lot.Contents[0].Count;

    private static bool Covers(ShopLot lot, int missingAmount) => AmountOf(lot) >= missingAmount;

    /// <summary>
    /// Shows the smallest shop item that covers the missing amount, followed by larger ones. If there are too few of these, smaller ones
    /// fill the row.
    /// </summary>
    private void SetLots(IReadOnlyList<ShopLot> lots)
    {
        LocalizationItem.Set(parts.Frame.Title, $"[lbl_description1_selecet_resource_pupop] {NumberFormatHelper.Format(missingAmount)}");
        foreach (var (type, icon) in parts.ResourceIcons) icon.SetActive(type == resource);
        parts.Footer.SetActive(!UiController.IsPageShown(VersusScreen.PageName));

        var recommendedLot = lots.First(lot => Covers(lot, missingAmount) && lot.CanAfford());
        int first = Math.Clamp(lots.ToList().FindIndex(lot => Covers(lot, missingAmount)), 0, Math.Max(0, lots.Count - MaxLots));

        for (int i = 0; i < MaxLots; i++)
        {
            bool exists = first + i < lots.Count;
            parts.Lots[i].Object.SetActive(exists);
            if (!exists) continue;
            var lot = lots[first + i];
            parts.Lots[i].Show(lot, LotFace.Of(lot) with { IsGold = lot == recommendedLot, IsFaint = !lot.CanAfford() });
        }
    }

    /// <summary>Plays the purchase animation and then closes the popup. The bought amount has already been added to the profile.</summary>
    private void OnBought(ShopLot lot)
    {
        if (lot.Contents[0] is not ResourceRewardData bought || bought.Item != resource) return;
        int now = Profile.ProfileManager.GetResource(resource);

        // The popup that confirms the purchase still covers this one, so the icons start at its picture of the item.
        var confirmation = (PurchaseConfirmOverlayPopup)OverlayPopupController.I.GetPopup(OverlayPopupType.PurchaseConfirm)!;
        ExtraLayerUI.I.FindShown(resource)?.PlayAddResourceAnimation(
            now - bought.Count, now, confirmation.PicturePosition, resourceDelay: false, hideWithEndAnimation: false);
        RunDelayed(CloseDelay, static () => UiController.Close(PageName));
    }

    private sealed record Parts(
        PopupFrame Frame, IReadOnlyDictionary<ResourceType, SceneObject> ResourceIcons, IReadOnlyList<ShopLotUI> Lots, SceneObject Footer, Button ShopButton);
}
