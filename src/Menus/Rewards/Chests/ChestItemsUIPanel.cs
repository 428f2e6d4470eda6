using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Rewards;

/// <summary>The shelf below an unrolled row: all that can be in the chest, group by group, the rarest first.</summary>
internal sealed class ChestItemsUIPanel : UIScript
{
    private const int Columns = 8;

    /// <summary>Of the grid, with the room that the list leaves for shadows.</summary>
    public const float Gap = 14;

    private const float RowGap = 24, Width = Columns * (ChestRewardItemPanel.Size + Gap) + 60;

    private readonly ChestTryOn tried;
    private readonly VirtualizedList list;
    private readonly List<ChestRewardItemPanel> panels = [];
    private IReadOnlyList<Place> places = [];
    private ChestSettings chest = null!;

    private ChestItemsUIPanel(PageMaker make, RectTransform shelf, ChestTryOn tried)
    {
        this.tried = tried;
        list = VirtualizedList.Build(shelf, new(ChestRewardItemPanel.Size), new(Gap, RowGap), place => AddPanel(make, place));
    }

    /// <summary>It fills its parent.</summary>
    public static ChestItemsUIPanel Build(PageMaker make, RectTransform parent, ChestTryOn tried)
    {
        var middle = new SceneObject("Items", parent).Rect;
        (middle.AnchorMin, middle.AnchorMax, middle.SizeDelta) = (new(0.5f, 0), new(0.5f, 1), new(Width, 0));
        return middle.Object.Add(new ChestItemsUIPanel(make, middle, tried));
    }

    /// <summary>Begins at its top.</summary>
    public void Show(ChestSettings chest)
    {
        this.chest = chest;
        var all = chest.DisplayedRewardItems;
        places = [.. SettingsProvider.GetChestMainSettings().RewardGroups.SelectMany(group => Arrange(group, all))];
        list.Count = places.Count;
        list.JumpTo(0);
    }

    /// <summary>The player has got something.</summary>
    public void RefreshItems() => list.Refresh();

    protected override void OnEnabled() => tried.Changed += RefreshChosen;

    protected override void OnDisabled() => tried.Changed -= RefreshChosen;

    /// <summary>Each group begins a row with its head; what is left of its last row stays free. Phrases lie over two places.</summary>
    private static IEnumerable<Place> Arrange(RewardGroup group, IReadOnlyList<ChestRewardItemData> all)
    {
        var items = all.Where(item => group.Customization.Contains(item.CustomizeType)).Select(static item => new Place(item, null)).ToList();
        if (items.Count == 0) return [];
        items.Insert(0, new(null, group));
        if (group.Customization.Contains(CustomizeItemType.Phrase)) items = [.. items.SelectMany(static item => new[] { item, default })];
        return items.Concat(Enumerable.Repeat(default(Place), (Columns - items.Count % Columns) % Columns));
    }

    private Action<int> AddPanel(PageMaker make, RectTransform place)
    {
        var panel = ChestRewardItemPanel.Build(make, place, tried);
        panels.Add(panel);
        return index =>
        {
            var (item, group) = places[index];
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

    private readonly record struct Place(ChestRewardItemData? Item, RewardGroup? Group);
}
