using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>
/// Resource counters drawn above all pages. Rewards fly to a column of counters on the right. Popups that sell something show the currency
/// at its usual position in the top bar.
/// </summary>
public sealed class ExtraLayerUI : SingleUiBehaviour<ExtraLayerUI>
{
    /// <summary>Sorting order of the canvas, above all pages, including those with their own canvas.</summary>
    public const int Order = 2;

    private const int SlotCount = 3;
    private const float Gap = 18;

    /// <summary>
    /// Distance from the counter column to the right edge of the window, in canvas units. Aligns the column with the counters in the main
    /// menu.
    /// </summary>
    private const float Right = Style.SideMargin + 2 * (Style.MinTouchSize + Purse.Gap);

    /// <summary>
    /// Distance from the counter column to the top edge of the window, in canvas units. Aligns the first counter with those in the main
    /// menu.
    /// </summary>
    private const float Top = Style.TopMargin + (Style.MinTouchSize - CounterCard.Height) / 2;

    private readonly PageMaker make;
    private readonly RectTransform[] slots;
    private readonly ExtraCurrenciesTopPanel purse;
    private readonly Dictionary<ResourceType, CurrencyPanel> panels = [];

    /// <summary>Number of open popups that use each resource's counter in the top bar, keyed by resource.</summary>
    private readonly Dictionary<ResourceType, int> popupCounts = [];

    private ExtraLayerUI(PageMaker make, RectTransform[] slots, ExtraCurrenciesTopPanel purse) =>
        (this.make, this.slots, this.purse) = (make, slots, purse);

    public static void Build(PageMaker make, RectTransform parent)
    {
        var layer = new SceneObject(nameof(ExtraLayerUI), parent).Rect.Stretch();
        layer.Object.Add(new Canvas { HasOwnSorting = true, SortingOrder = Order });
        layer.Object.Add(new ExtraLayerUI(make, [.. Enumerable.Range(0, SlotCount).Select(AddSlot)], ExtraCurrenciesTopPanel.Build(layer)));

        RectTransform AddSlot(int row)
        {
            var slot = new SceneObject($"Place {row}", layer).Rect;
            slot.Pivot = new(1);
            slot.Anchor(1, 1).AnchoredPosition = new(-Right, -Top - row * (CounterCard.Height + Gap));
            slot.SizeDelta = new(0, CounterCard.Height);
            return slot;
        }
    }

    /// <summary>Activates and returns the counter for a resource in the column on the right. Returns null if the column is full.</summary>
    public CurrencyPanel? GetCurrencyPanel(ResourceType resource)
    {
        if (FindShownInColumn(resource) is { } shown) return shown;
        var freeSlot = slots.FirstOrDefault(slot => !panels.Values.Any(panel => panel.IsShown && panel.Transform.Parent == slot));
        if (freeSlot is null) return null;

        if (!panels.TryGetValue(resource, out var panel))
        {
            panel = Templates.Build(() => AddPanel(resource, freeSlot));
            panels[resource] = panel;
        }
        panel.Object.Rect.SetParent(freeSlot, keepWorld: false);
        panel.Object.SetActive(true);
        return panel;
    }

    /// <summary>
    /// Animates a received resource flying to its counter in the column on the right. Rewards without a counter are ignored.
    /// </summary>
    /// <param name="reward">The received reward, which must already be in the profile.</param>
    /// <param name="from">Start position in canvas world space.</param>
    /// <param name="hidesAfterwards">Whether to hide the counter when the last icon has landed.</param>
    public void PlayAddAnimation(GrantedReward reward, Vector3 from, bool hidesAfterwards)
    {
        if (reward.Resource is not { } resource || GamePictures.IconOf(resource.Item) is null) return;
        GetCurrencyPanel(resource.Item)?.ShowAndPlayAddResource(reward.AmountBefore, reward.AmountBefore + resource.Count, from, hidesAfterwards);
    }

    /// <summary>
    /// Shows a resource's counter in the top bar while a popup that needs it is open. When the popup closes, it must call
    /// <see cref="HideTopBarCounter"/> or <see cref="HideAllPanels"/>.
    /// </summary>
    public CurrencyPanel ShowTopBarCounter(ResourceType resource)
    {
        popupCounts[resource] = popupCounts.GetValueOrDefault(resource) + 1;
        var panel = purse.GetCurrencyPanel(resource);
        panel.SetValue(ProfileManager.GetResource(resource));
        panel.ShowPanel(true, 0);
        return panel;
    }

    /// <summary>Hides a counter that was shown by <see cref="ShowTopBarCounter"/>, unless another open popup still needs it.</summary>
    public void HideTopBarCounter(ResourceType resource)
    {
        popupCounts[resource] = Math.Max(0, popupCounts.GetValueOrDefault(resource) - 1);
        if (popupCounts[resource] == 0 && purse.FindShown(resource) is { } panel) ExtraCurrenciesTopPanel.Hide(panel);
    }

    /// <summary>
    /// Returns the resource counter that is currently drawn on top of the pages, or null if there is none. Doesn't include the counters of
    /// the top bar.
    /// </summary>
    public CurrencyPanel? FindShown(ResourceType resource) =>
        purse.FindShown(resource) ?? (FindShownInColumn(resource) is { ShownState: true } panel ? panel : null);

    /// <summary>
    /// Hides all counters above the pages and removes all flying icons. Nothing is lost, because the profile already contains the amounts.
    /// </summary>
    public void HideAllPanels()
    {
        foreach (var panel in panels.Values.Where(static panel => panel.ShownState)) ExtraCurrenciesTopPanel.Hide(panel);
        purse.HideAll();
        popupCounts.Clear();
        UIPooldObjects.I.ReturnAll();
    }

    protected override void Construct() { }

    protected override void CleanUp() { }

    private CurrencyPanel? FindShownInColumn(ResourceType resource) => panels.GetValueOrDefault(resource) is { IsShown: true } shown ? shown : null;

    private CurrencyPanel AddPanel(ResourceType resource, RectTransform slot)
    {
        var panel = CurrencyPanel.Build(make, slot, resource);
        panel.Object.Rect.Pivot = new(1);
        panel.Object.Rect.Anchor(1, 1).AnchoredPosition = default;
        return panel;
    }
}
