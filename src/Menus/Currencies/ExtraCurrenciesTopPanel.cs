using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Shop;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Menus;

/// <summary>The part of the purse that pays, once more over a popup: sharp, and in its place.</summary>
internal sealed class ExtraCurrenciesTopPanel : UIScript
{
    /// <summary>Above popups that can come at any time.</summary>
    private const int Order = OverlayPopupController.Order + 1;

    private readonly Dictionary<(PaperWorld World, ResourceType Resource, bool HasPlus), CurrencyPanel> panels = [];

    public static ExtraCurrenciesTopPanel Build(RectTransform layer)
    {
        var row = new SceneObject(nameof(ExtraCurrenciesTopPanel), layer).Rect.Stretch();
        row.Object.Add(new Canvas { HasOwnSorting = true, SortingOrder = Order });
        row.Object.Add<Raycaster>();
        return row.Object.Add(new ExtraCurrenciesTopPanel());
    }

    /// <summary>The counter of a resource in the tones of the page; its plus leads to where there is more, unless a battle would be left for it.</summary>
    public CurrencyPanel GetCurrencyPanel(ResourceType resource)
    {
        var look = (UIManager.I.World, resource, HasPlus: ShopScreen.Sells(resource) && TopMainUI.Exists && TopMainUI.I.LeadsToShop && !UiController.IsPageShown(VersusScreen.PageName));
        if (!panels.TryGetValue(look, out var panel)) panels[look] = panel = Templates.Build(() => AddPanel(look.World, resource, look.HasPlus));
        foreach (var other in panels.Values) if (other != panel && other.Resource == resource) other.ForceHide();
        panel.Object.SetActive(true);
        Place(panel);
        return panel;
    }

    public CurrencyPanel? FindShown(ResourceType resource) => panels.Values.FirstOrDefault(panel => panel.Resource == resource && panel.ShownState);

    public void HideAll()
    {
        foreach (var panel in panels.Values.Where(static panel => panel.ShownState)) Hide(panel);
    }

    /// <summary>Nothing flies into it any more: what did has long been the player's.</summary>
    public static void Hide(CurrencyPanel panel)
    {
        panel.ResetState();
        panel.SetValue(ProfileManager.GetResource(panel.Resource));
        panel.ShowPanel(false, 0);
    }

    /// <summary>The purse moves with the window, and with what is in it.</summary>
    protected override void OnLateFrame()
    {
        foreach (var panel in panels.Values) if (panel.ShownState) Place(panel);
    }

    private void Place(CurrencyPanel panel)
    {
        var place = (RectTransform)panel.Transform.Parent!;
        place.AnchoredPosition = CurrencyManager.I.FindCard(panel.Resource) is { } card
            ? FromCorner(card, card.Rect.Right)
            : new(FindRoomBeside(panel), -Style.Top - (Style.Touch - CounterCard.Height) / 2);
    }

    /// <summary>What the page's purse lacks stands on the left of it, and of what has come before.</summary>
    private float FindRoomBeside(CurrencyPanel panel)
    {
        var before = panels.Values.TakeWhile(other => other != panel).Where(static other => other.ShownState).Select(static other => other.Object.Rect);
        return CurrencyManager.I.Cards.Concat(before).Select(card => FromCorner(card, card.Rect.Left).X - Purse.Gap).DefaultIfEmpty(-Style.Side).Min();
    }

    /// <summary>From the upper right corner of the window to the upper edge of a card.</summary>
    private Vector2 FromCorner(RectTransform card, float x)
    {
        var at = Object.Rect.ToLocal(card.ToWorld(new(x, card.Rect.Top, 0)));
        return new(at.X - Object.Rect.Rect.Right, at.Y - Object.Rect.Rect.Top);
    }

    private CurrencyPanel AddPanel(PaperWorld world, ResourceType resource, bool hasPlus)
    {
        var place = new SceneObject($"{resource}", Object.Rect).Rect;
        place.Pivot = new(1);
        place.Anchor(1, 1).SizeDelta = new(0, CounterCard.Height);
        var panel = CurrencyPanel.Build(new PageMaker(world), place, resource, hasPlus);
        panel.Object.Rect.Pivot = new(1);
        panel.Object.Rect.Anchor(1, 1).AnchoredPosition = default;
        panel.PlusClicked += () => ShopScreen.GoTo(resource);
        return panel;
    }
}
