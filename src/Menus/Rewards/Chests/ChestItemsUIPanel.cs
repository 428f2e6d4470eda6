using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Rewards;

/// <summary>
/// List of all items that a chest can contain, shown below the expanded chest row. Items are grouped by kind, with the rarest first in each
/// group.
/// </summary>
internal sealed class ChestItemsUIPanel : UIScript
{
    private const int Columns = 8;

    /// <summary>Horizontal distance between two items, in canvas units.</summary>
    public const float ColumnGap = 14;

    private const float RowGap = 24;

    /// <summary>Width of the list, including margins for shadows, in canvas units.</summary>
    private const float Width = Columns * (ChestRewardItemPanel.Size + ColumnGap) + 60;

    private readonly ChestTryOn tryOn;
    private readonly VirtualizedList list;
    private readonly List<ChestRewardItemPanel> panels = [];
    private IReadOnlyList<Cell> cells = [];
    private ChestSettings chest = null!;

    private ChestItemsUIPanel(PageMaker make, RectTransform shelf, ChestTryOn tryOn)
    {
        this.tryOn = tryOn;
        list = VirtualizedList.Build(shelf, new(ChestRewardItemPanel.Size), new(ColumnGap, RowGap), place => AddPanel(make, place));
    }

    /// <summary>Creates an empty list, horizontally centred in its parent and as tall as the parent.</summary>
    public static ChestItemsUIPanel Build(PageMaker make, RectTransform parent, ChestTryOn tryOn)
    {
        var area = new SceneObject("Items", parent).Rect;
        area.AnchorMin = new(0.5f, 0);
        area.AnchorMax = new(0.5f, 1);
        area.SizeDelta = new(Width, 0);
        return area.Object.Add(new ChestItemsUIPanel(make, area, tryOn));
    }

    /// <summary>Fills the list with the items of a chest and scrolls to the top.</summary>
    public void Show(ChestSettings chest)
    {
        this.chest = chest;
        var all = chest.DisplayedRewardItems;
        cells = [.. SettingsProvider.GetChestMainSettings().RewardGroups.SelectMany(group => Arrange(group, all))];
        list.Count = cells.Count;
        list.JumpTo(0);
    }

    /// <summary>Updates the items after the player has received some of them.</summary>
    public void RefreshItems() => list.Refresh();

    protected override void OnEnabled() => tryOn.Changed += RefreshChosen;

    protected override void OnDisabled() => tryOn.Changed -= RefreshChosen;

    /// <summary>
    /// Returns the list cells for a group of items: the heading, the items, and empty cells that fill up the last row. Phrases are two
    /// cells wide.
    /// </summary>
    private static IEnumerable<Cell> Arrange(RewardGroup group, IReadOnlyList<ChestRewardItemData> all)
    {
        var items = all.Where(item => group.Customization.Contains(item.CustomizeType)).Select(static item => new Cell(item, null)).ToList();
        if (items.Count == 0) return [];
        items.Insert(0, new(null, group));

        if (group.Customization.Contains(CustomizeItemType.Phrase))
            items = [.. items.SelectMany(static item => new[] { item, default })];
        return items.Concat(Enumerable.Repeat(default(Cell), (Columns - items.Count % Columns) % Columns));
    }

    /// <summary>Creates the panel for a list cell. The returned callback fills the panel with the content at a given index.</summary>
    private Action<int> AddPanel(PageMaker make, RectTransform place)
    {
        var panel = ChestRewardItemPanel.Build(make, place, tryOn);
        panels.Add(panel);
        return index =>
        {
            var (item, group) = cells[index];
            if (item is not null) panel.Show(item, chest.IsDoubleProtected(item));
            else if (group is not null) panel.Show(group);
            else panel.Clear();
        };
    }

    private void RefreshChosen()
    {
        panels.RemoveAll(static panel => !panel.IsAlive());
        foreach (var panel in panels) panel.Refresh();
    }

    /// <summary>Content of a cell: an item, the heading of a group, or nothing if both are null.</summary>
    private readonly record struct Cell(ChestRewardItemData? Item, RewardGroup? Group);
}
