using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>
/// A scrollable grid for any number of items, with as many columns as fit. Only the visible items have cells, which are reused during
/// scrolling. To spread the work, cells are created one row per frame, starting in the list's second frame.
/// </summary>
public sealed class VirtualizedList : UIScript
{
    /// <summary>
    /// Number of extra rows with cells above and below the visible ones. They let keyboard navigation reach the next row.
    /// </summary>
    private const int ExtraRows = 1;

    /// <summary>Space around the cells for their shadows, in canvas units.</summary>
    private const float Margin = 20;

    private const float HeadingHeight = 58, HeadingIndent = 26, GroupGap = 24;

    private readonly ScrollView scroll;
    private readonly Vector2 cellSize;

    /// <summary>Distance from one cell to the next (cell size plus spacing), in canvas units.</summary>
    private readonly Vector2 step;

    private readonly Func<RectTransform, Action<int>> makeCell;
    private readonly Func<RectTransform, Label>? makeHeading;
    private readonly List<Label> headings = [];
    private readonly List<Row> rows = [];
    private IReadOnlyList<(string Heading, int Count)> groups = [];
    private Cell?[] cells = [];
    private int count;
    private int columns = 1;

    /// <summary>Whether this is the list's first frame, in which no cells are created.</summary>
    private bool isFirstFrame = true;

    /// <summary>Whether the layout and all cells need to be updated.</summary>
    private bool needsUpdate = true;

    /// <summary>Whether more cells have to be created in the next frame.</summary>
    private bool hasMissingCells;

    private VirtualizedList(
        ScrollView scroll, Vector2 cellSize, Vector2 spacing, Func<RectTransform, Action<int>> makeCell, Func<RectTransform, Label>? makeHeading) =>
        (this.scroll, this.cellSize, step, this.makeCell, this.makeHeading) = (scroll, cellSize, cellSize + spacing, makeCell, makeHeading);

    /// <summary>Number of items. Setting this puts all items into a single group without a heading.</summary>
    public int Count { get => count; set => ShowGroups([("", value)]); }

    public ScrollView Scroll => scroll;

    /// <summary>Creates an empty list that fills its parent.</summary>
    /// <param name="parent">Parent of the list.</param>
    /// <param name="cellSize">Size of a cell, in canvas units.</param>
    /// <param name="spacing">Space between neighbouring cells, in canvas units.</param>
    /// <param name="makeCell">
    /// Creates a cell's contents, and returns a callback that shows the item with the given index in this cell.
    /// </param>
    /// <param name="makeHeading">Creates a label for the heading of a group. Pass null to show no headings.</param>
    public static VirtualizedList Build(
        RectTransform parent, Vector2 cellSize, Vector2 spacing, Func<RectTransform, Action<int>> makeCell, Func<RectTransform, Label>? makeHeading = null)
    {
        var scroll = ScrollView.Create(parent, "List");
        return scroll.Object.Add(new VirtualizedList(scroll, cellSize, spacing, makeCell, makeHeading));
    }

    /// <summary>Shows items in groups. Item indices continue from one group to the next.</summary>
    /// <param name="newGroups">Heading and item count of each group. Pass an empty heading to show a group without one.</param>
    public void ShowGroups(IReadOnlyList<(string Heading, int Count)> newGroups)
    {
        groups = [.. newGroups.Where(static group => group.Count > 0)];
        count = groups.Sum(static group => group.Count);
        Refresh();
    }

    /// <summary>Schedules an update of the layout and all cells. Call this after the items have changed.</summary>
    public void Refresh() => needsUpdate = true;

    /// <summary>Scrolls to the item with the given index without an animation, and centres it if possible.</summary>
    public void JumpTo(int item)
    {
        UpdateLayout();
        scroll.StopMovement();
        float top = count == 0 ? 0 : GetRow(item).Top - Margin - (scroll.Viewport.Height - cellSize.Y) / 2;
        scroll.Content.AnchoredPosition = new(0, Math.Clamp(top, 0, Math.Max(0, scroll.Content.Height - scroll.Viewport.Height)));
    }

    protected override void OnCreated()
    {
        scroll.ValueChanged += _ =>
        {
            if (!needsUpdate) Fill();
        };
        scroll.Viewport.SizeChanged += Refresh;
    }

    protected override void OnLateFrame()
    {
        if (isFirstFrame)
        {
            isFirstFrame = false;
            return;
        }
        if (!needsUpdate && !hasMissingCells) return;
        if (needsUpdate) UpdateLayout();
        Fill();
    }

    /// <summary>Recalculates the layout, and adjusts the number of cells to the viewport size.</summary>
    private void UpdateLayout()
    {
        var viewportSize = scroll.Viewport.Size;
        columns = Math.Max(1, (int)((viewportSize.X - 2 * Margin + step.X - cellSize.X) / step.X));
        ArrangeRows();
        scroll.Content.SetHeight(rows.Count == 0 ? 0 : rows[^1].Top + cellSize.Y + Margin);

        int cellCount = columns * ((int)MathF.Ceiling(viewportSize.Y / step.Y) + 1 + 2 * ExtraRows);
        foreach (var cell in cells) cell?.Item = -1;
        foreach (var surplusCell in cells.Skip(cellCount)) surplusCell?.Rect.Object.Destroy();
        Array.Resize(ref cells, cellCount);
        needsUpdate = false;
        hasMissingCells = true;
    }

    /// <summary>Calculates the positions of all rows, and places the headings. Each group starts on a new row.</summary>
    private void ArrangeRows()
    {
        rows.Clear();
        foreach (var heading in headings) heading.Object.SetActive(false);

        float top = Margin;
        int item = 0;
        int headingCount = 0;

        foreach (var (heading, size) in groups)
        {
            if (heading != "" && makeHeading is not null)
            {
                if (headingCount > 0) top += MathF.Max(0, GroupGap - (step.Y - cellSize.Y));
                if (headings.Count == headingCount) headings.Add(makeHeading(scroll.Content));
                var label = headings[headingCount++];
                label.Text = heading;
                label.Object.SetActive(true);
                label.Rect.Place(HeadingIndent, top - 4, scroll.Viewport.Width - 2 * HeadingIndent, HeadingHeight - Margin);
                top += HeadingHeight;
            }

            int end = item + size;
            while (item < end)
            {
                rows.Add(new(item, top));
                item = Math.Min(end, item + columns);
                top += step.Y;
            }
        }
    }

    private Row GetRow(int item) => rows[Math.Max(0, rows.FindLastIndex(row => row.FirstItem <= item))];

    /// <summary>
    /// Updates the cells in view, and creates up to one row of missing cells. Items that were already in view keep their cells.
    /// </summary>
    private void Fill()
    {
        int row = rows.FindLastIndex(row => row.Top <= scroll.Content.AnchoredPosition.Y);
        int first = rows.Count == 0 ? 0 : rows[Math.Max(0, row - ExtraRows)].FirstItem;
        int end = Math.Min(count, first + cells.Length);

        int createdCells = 0;
        hasMissingCells = false;
        for (int item = first; item < end; item++)
        {
            ref var cell = ref cells[item % cells.Length];
            if (cell is null && createdCells++ == columns)
            {
                hasMissingCells = true;
                break;
            }
            cell ??= CreateCell();
            if (cell.Item != item) Show(cell, item);
        }

        foreach (var cell in cells) cell?.Rect.Object.SetActive(cell.Item >= first && cell.Item < end);
    }

    private Cell CreateCell()
    {
        var rect = new SceneObject("Cell", scroll.Content).Rect;
        rect.Pivot = new(0, 1);
        rect.Anchor(0, 1).SizeDelta = cellSize;
        return new(rect, makeCell(rect));
    }

    private void Show(Cell cell, int item)
    {
        var events = EventSystem.Current;
        if (events.Selected?.Transform.IsWithin(cell.Rect) == true) events.Select(null); // was selected for the previous item
        float left = (scroll.Viewport.Width - (columns - 1) * step.X - cellSize.X) / 2;

        cell.Item = item;
        var row = GetRow(item);
        cell.Rect.AnchoredPosition = new(left + (item - row.FirstItem) * step.X, -row.Top);

        cell.Rect.Object.SetActive(true);
        cell.Show(item);
        LayoutGroup.RebuildNow(cell.Rect);
    }

    /// <summary>A row of cells.</summary>
    /// <param name="FirstItem">Index of the row's first item.</param>
    /// <param name="Top">Distance from the top of the scrollable content, in canvas units.</param>
    private readonly record struct Row(int FirstItem, float Top);

    /// <summary>A reusable cell.</summary>
    /// <param name="Rect">Parent of the cell's contents.</param>
    /// <param name="Show">Shows the item with the given index.</param>
    private sealed record Cell(RectTransform Rect, Action<int> Show)
    {
        /// <summary>Index of the displayed item, or -1 if the cell has to be updated.</summary>
        public int Item { get; set; } = -1;
    }
}
