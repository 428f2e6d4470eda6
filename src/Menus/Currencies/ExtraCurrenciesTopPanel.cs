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

/// <summary>
/// Resource counters for popups that sell or give something. They cover the top bar's own counters, which are blurred while a popup is
/// open.
/// </summary>
internal sealed class ExtraCurrenciesTopPanel : UIScript
{
    /// <summary>Sorting order of the canvas, above all overlay popups.</summary>
    private const int Order = OverlayPopupController.Order + 1;

    private readonly Dictionary<(PaperWorld World, ResourceType Resource, bool HasPlus), CurrencyPanel> panels = [];

    public static ExtraCurrenciesTopPanel Build(RectTransform layer)
    {
        var row = new SceneObject(nameof(ExtraCurrenciesTopPanel), layer).Rect.Stretch();
        row.Object.Add(new Canvas { HasOwnSorting = true, SortingOrder = Order });
        row.Object.Add<Raycaster>();
        return row.Object.Add(new ExtraCurrenciesTopPanel());
    }

    /// <summary>
    /// Activates and returns the counter for a resource, in the colours of the current page. It has a plus button if the shop sells the
    /// resource and is currently accessible.
    /// </summary>
    public CurrencyPanel GetCurrencyPanel(ResourceType resource)
    {
        bool hasPlus = ShopScreen.Sells(resource) && TopMainUI.Exists && TopMainUI.I.LeadsToShop
            && !UiController.IsPageShown(VersusScreen.PageName); // going to the shop would abandon the battle
        var look = (UIManager.I.World, resource, hasPlus);
        if (!panels.TryGetValue(look, out var panel))
        {
            panel = Templates.Build(() => AddPanel(look.World, resource, hasPlus));
            panels[look] = panel;
        }

        foreach (var other in panels.Values)
        {
            if (other != panel && other.Resource == resource) other.ForceHide();
        }
        panel.Object.SetActive(true);
        Place(panel);
        return panel;
    }

    public CurrencyPanel? FindShown(ResourceType resource) => panels.Values.FirstOrDefault(panel => panel.Resource == resource && panel.ShownState);

    public void HideAll()
    {
        foreach (var panel in panels.Values.Where(static panel => panel.ShownState)) Hide(panel);
    }

    /// <summary>Cancels a counter's animation, sets it to the amount in the profile, and hides it.</summary>
    public static void Hide(CurrencyPanel panel)
    {
        panel.ResetState();
        panel.SetValue(ProfileManager.GetResource(panel.Resource));
        panel.ShowPanel(false, 0);
    }

    /// <summary>Keeps the counters aligned with the top bar, whose layout depends on the window size and the displayed amounts.</summary>
    protected override void OnLateFrame()
    {
        foreach (var panel in panels.Values)
        {
            if (panel.ShownState) Place(panel);
        }
    }

    private void Place(CurrencyPanel panel)
    {
        var slot = (RectTransform)panel.Transform.Parent!;
        slot.AnchoredPosition = CurrencyManager.I.FindCard(panel.Resource) is { } card
            ? FromCorner(card, card.Rect.Right)
            : new(GetXBesideTopBar(panel), -Style.TopMargin - (Style.MinTouchSize - CounterCard.Height) / 2);
    }

    /// <summary>
    /// Returns the x coordinate for a counter that has no counterpart in the top bar, relative to the window's right edge. It is to the
    /// left of the top bar's counters and of those already shown here.
    /// </summary>
    private float GetXBesideTopBar(CurrencyPanel panel)
    {
        var earlierCards = panels.Values.TakeWhile(other => other != panel).Where(static other => other.ShownState).Select(static other => other.Object.Rect);
        return CurrencyManager.I.Cards
            .Concat(earlierCards)
            .Select(card => FromCorner(card, card.Rect.Left).X - Purse.Gap)
            .DefaultIfEmpty(-Style.SideMargin)
            .Min();
    }

    /// <summary>Converts a point on a counter's top edge to an offset from the top right corner of the window.</summary>
    /// <param name="card">Rectangle of the counter.</param>
    /// <param name="x">x coordinate of the point, in the counter's local space.</param>
    private Vector2 FromCorner(RectTransform card, float x)
    {
        var at = Object.Rect.ToLocal(card.ToWorld(new(x, card.Rect.Top, 0)));
        return new(at.X - Object.Rect.Rect.Right, at.Y - Object.Rect.Rect.Top);
    }

    private CurrencyPanel AddPanel(PaperWorld world, ResourceType resource, bool hasPlus)
    {
        var slot = new SceneObject($"{resource}", Object.Rect).Rect;
        slot.Pivot = new(1);
        slot.Anchor(1, 1).SizeDelta = new(0, CounterCard.Height);
        var panel = CurrencyPanel.Build(new PageMaker(world), slot, resource, hasPlus);
        panel.Object.Rect.Pivot = new(1);
        panel.Object.Rect.Anchor(1, 1).AnchoredPosition = default;
        panel.PlusClicked += () => ShopScreen.GoTo(resource);
        return panel;
    }
}
