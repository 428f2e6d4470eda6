using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>Lends counters to popups: those that something flies into stand in a column on the right, above all pages; those that pay, in their place in the purse.</summary>
public sealed class ExtraLayerUI : SingleUiBehaviour<ExtraLayerUI>
{
    /// <summary>Above all pages, also those with a canvas of their own.</summary>
    public const int Order = 2;

    private const int Places = 3;
    private const float Gap = 18;

    /// <summary>Where the purse of the first page ends.</summary>
    private const float Right = Style.Side + 2 * (Style.Touch + Purse.Gap);

    /// <summary>As high as that purse.</summary>
    private const float Top = Style.Top + (Style.Touch - CounterCard.Height) / 2;

    private readonly PageMaker make;
    private readonly RectTransform[] places;
    private readonly ExtraCurrenciesTopPanel purse;
    private readonly Dictionary<ResourceType, CurrencyPanel> panels = [];

    /// <summary>How many popups, one over the other, show a part of the purse.</summary>
    private readonly Dictionary<ResourceType, int> holders = [];

    private ExtraLayerUI(PageMaker make, RectTransform[] places, ExtraCurrenciesTopPanel purse) => (this.make, this.places, this.purse) = (make, places, purse);

    public static void Build(PageMaker make, RectTransform parent)
    {
        var layer = new SceneObject(nameof(ExtraLayerUI), parent).Rect.Stretch();
        layer.Object.Add(new Canvas { HasOwnSorting = true, SortingOrder = Order });
        layer.Object.Add(new ExtraLayerUI(make, [.. Enumerable.Range(0, Places).Select(AddPlace)], ExtraCurrenciesTopPanel.Build(layer)));

        RectTransform AddPlace(int row)
        {
            var place = new SceneObject($"Place {row}", layer).Rect;
            place.Pivot = new(1);
            place.Anchor(1, 1).AnchoredPosition = new(-Right, -Top - row * (CounterCard.Height + Gap));
            place.SizeDelta = new(0, CounterCard.Height);
            return place;
        }
    }

    /// <summary>A counter to show; the same one as long as it is seen. Null while all places are taken.</summary>
    public CurrencyPanel? GetCurrencyPanel(ResourceType resource)
    {
        if (FindLent(resource) is { } shown) return shown;
        if (places.FirstOrDefault(place => !panels.Values.Any(panel => panel.IsShown && panel.Transform.Parent == place)) is not { } free) return null;
        if (!panels.TryGetValue(resource, out var panel)) panels[resource] = panel = Templates.Build(() => AddPanel(resource, free));
        panel.Object.Rect.SetParent(free, keepWorld: false);
        panel.Object.SetActive(true);
        return panel;
    }

    /// <summary>A currency that was given flies into its counter; nothing happens for all else, which has its place on its card.</summary>
    /// <param name="from">A place in the world.</param>
    public void Count(GrantedReward reward, Vector3 from, bool hidesAfterwards)
    {
        if (reward.Resource is not { } resource || GamePictures.IconOf(resource.Item) is null) return;
        GetCurrencyPanel(resource.Item)?.ShowAndPlayAddResource(reward.Before, reward.Before + resource.Count, from, hidesAfterwards);
    }

    /// <summary>What a popup lets the player see while he can spend it. It calls <see cref="HidePurse"/> or <see cref="HideAllPanels"/> when it goes.</summary>
    public CurrencyPanel ShowPurse(ResourceType resource)
    {
        holders[resource] = holders.GetValueOrDefault(resource) + 1;
        var panel = purse.GetCurrencyPanel(resource);
        panel.SetValue(ProfileManager.GetResource(resource));
        panel.ShowPanel(true, 0);
        return panel;
    }

    /// <summary>A popup that has shown it goes. Another one below may still need it.</summary>
    public void HidePurse(ResourceType resource)
    {
        holders[resource] = Math.Max(0, holders.GetValueOrDefault(resource) - 1);
        if (holders[resource] == 0 && purse.FindShown(resource) is { } panel) ExtraCurrenciesTopPanel.Hide(panel);
    }

    /// <summary>The counter that the player sees over a popup.</summary>
    public CurrencyPanel? FindShown(ResourceType resource) => purse.FindShown(resource) ?? FindLent(resource);

    /// <summary>Nothing flies into them any more: what did has long been the player's.</summary>
    public void HideAllPanels()
    {
        foreach (var panel in panels.Values.Where(static panel => panel.ShownState)) ExtraCurrenciesTopPanel.Hide(panel);
        purse.HideAll();
        holders.Clear();
        UIPooldObjects.I.ReturnAll();
    }

    protected override void Construct() { }

    protected override void CleanUp() { }

    private CurrencyPanel? FindLent(ResourceType resource) => panels.GetValueOrDefault(resource) is { IsShown: true } shown ? shown : null;

    private CurrencyPanel AddPanel(ResourceType resource, RectTransform place)
    {
        var panel = CurrencyPanel.Build(make, place, resource);
        panel.Object.Rect.Pivot = new(1);
        panel.Object.Rect.Anchor(1, 1).AnchoredPosition = default;
        return panel;
    }
}
