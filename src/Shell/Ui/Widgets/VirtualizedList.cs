using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>
/// A list of any length that is made of no more cells than can be seen, and uses them again while it is scrolled. There are as many in a row as fit.
/// It opens row by row, one in a frame, beginning with the frame after its page. Its things can stand in groups with a heading each.
/// </summary>
public sealed class VirtualizedList : UIScript
{
    /// <summary>Rows beyond either edge, so that keys find what comes next.</summary>
    private const int HiddenRows = 1;

    /// <summary>Room for shadows.</summary>
    private const float Margin = 20;

    private const float HeadingHeight = 58, Indent = 26, GroupGap = 24;

    private readonly ScrollView scroll;
    private readonly Vector2 cellSize, step;
    private readonly Func<RectTransform, Action<int>> makeCell;
    private readonly Func<RectTransform, Label>? makeHeading;
    private readonly List<Label> headings = [];
    private readonly List<Row> rows = [];
    private IReadOnlyList<(string Heading, int Count)> groups = [];
    private Cell?[] cells = [];
    private int count, columns = 1;
    private bool isNew = true, isStale = true, isGrowing;

    private VirtualizedList(ScrollView scroll, Vector2 cellSize, Vector2 spacing, Func<RectTransform, Action<int>> makeCell, Func<RectTransform, Label>? makeHeading) =>
        (this.scroll, this.cellSize, step, this.makeCell, this.makeHeading) = (scroll, cellSize, cellSize + spacing, makeCell, makeHeading);

    /// <summary>How many things it shows.</summary>
    public int Count { get => count; set => ShowGroups([("", value)]); }

    /// <summary>What the player drags.</summary>
    public ScrollView Scroll => scroll;

    /// <summary>It fills its parent.</summary>
    /// <param name="makeCell">Builds what stands in a cell, and returns what shows the thing of a number there.</param>
    /// <param name="makeHeading">Builds what says the name of a group, if there are any.</param>
    public static VirtualizedList Build(
        RectTransform parent, Vector2 cellSize, Vector2 spacing, Func<RectTransform, Action<int>> makeCell, Func<RectTransform, Label>? makeHeading = null)
    {
        var scroll = ScrollView.Create(parent, "List");
        return scroll.Object.Add(new VirtualizedList(scroll, cellSize, spacing, makeCell, makeHeading));
    }

    /// <summary>Shows so many things below each heading, one group after the other; without a heading there is no room for one.</summary>
    public void ShowGroups(IReadOnlyList<(string Heading, int Count)> shown)
    {
        groups = [.. shown.Where(static group => group.Count > 0)];
        count = groups.Sum(static group => group.Count);
        Refresh();
    }

    /// <summary>The things are others now, or look different.</summary>
    public void Refresh() => isStale = true;

    /// <summary>Stands at once where a thing can be seen, in the middle if possible.</summary>
    public void JumpTo(int item)
    {
        Measure();
        scroll.StopMovement();
        float top = count == 0 ? 0 : RowOf(item).Top - Margin - (scroll.Viewport.Height - cellSize.Y) / 2;
        scroll.Content.AnchoredPosition = new(0, Math.Clamp(top, 0, Math.Max(0, scroll.Content.Height - scroll.Viewport.Height)));
    }

    protected override void OnCreated()
    {
        scroll.ValueChanged += _ =>
        {
            if (!isStale) Fill();
        };
        scroll.Viewport.SizeChanged += Refresh;
    }

    protected override void OnLateFrame()
    {
        if (isNew)
        {
            isNew = false;
            return;
        }
        if (!isStale && !isGrowing) return;
        if (isStale) Measure();
        Fill();
    }

    private void Measure()
    {
        var room = scroll.Viewport.Size;
        columns = Math.Max(1, (int)((room.X - 2 * Margin + step.X - cellSize.X) / step.X));
        Arrange();
        scroll.Content.SetHeight(rows.Count == 0 ? 0 : rows[^1].Top + cellSize.Y + Margin);
        int seen = columns * ((int)MathF.Ceiling(room.Y / step.Y) + 1 + 2 * HiddenRows);
        foreach (var cell in cells) cell?.Item = -1;
        foreach (var left in cells.Skip(seen)) left?.Place.Object.Destroy();
        Array.Resize(ref cells, seen);
        (isStale, isGrowing) = (false, true);
    }

    /// <summary>Each group begins a row of its own.</summary>
    private void Arrange()
    {
        rows.Clear();
        foreach (var heading in headings) heading.Object.SetActive(false);
        float top = Margin;
        int item = 0, used = 0;
        foreach (var (heading, size) in groups)
        {
            if (heading != "" && makeHeading is not null)
            {
                if (used > 0) top += MathF.Max(0, GroupGap - (step.Y - cellSize.Y));
                if (headings.Count == used) headings.Add(makeHeading(scroll.Content));
                var label = headings[used++];
                label.Text = heading;
                label.Object.SetActive(true);
                label.Rect.Place(Indent, top - 4, scroll.Viewport.Width - 2 * Indent, HeadingHeight - Margin);
                top += HeadingHeight;
            }
            for (int end = item + size; item < end; item = Math.Min(end, item + columns), top += step.Y) rows.Add(new(item, top));
        }
    }

    private Row RowOf(int item) => rows[Math.Max(0, rows.FindLastIndex(row => row.First <= item))];

    /// <summary>The thing of a number always has the same cell, as long as the list keeps its size: what stays in sight isn't touched.</summary>
    private void Fill()
    {
        int row = rows.FindLastIndex(row => row.Top <= scroll.Content.AnchoredPosition.Y);
        int first = rows.Count == 0 ? 0 : rows[Math.Max(0, row - HiddenRows)].First;
        int end = Math.Min(count, first + cells.Length), made = 0;
        isGrowing = false;
        for (int item = first; item < end; item++)
        {
            ref var cell = ref cells[item % cells.Length];
            if (cell is null && made++ == columns)
            {
                isGrowing = true;
                break;
            }
            cell ??= Make();
            if (cell.Item != item) Show(cell, item);
        }
        foreach (var cell in cells) cell?.Place.Object.SetActive(cell.Item >= first && cell.Item < end);
    }

    private Cell Make()
    {
        var place = new SceneObject("Cell", scroll.Content).Rect;
        place.Pivot = new(0, 1);
        place.Anchor(0, 1).SizeDelta = cellSize;
        return new(place, makeCell(place));
    }

    private void Show(Cell cell, int item)
    {
        var events = EventSystem.Current;
        if (events.Selected?.Transform.IsBelow(cell.Place) == true) events.Select(null);
        float left = (scroll.Viewport.Width - (columns - 1) * step.X - cellSize.X) / 2;
        cell.Item = item;
        var row = RowOf(item);
        cell.Place.AnchoredPosition = new(left + (item - row.First) * step.X, -row.Top);
        cell.Place.Object.SetActive(true);
        cell.Show(item);
        LayoutGroup.RebuildNow(cell.Place);
    }

    /// <param name="First">The number of the thing that it begins with.</param>
    private readonly record struct Row(int First, float Top);

    private sealed record Cell(RectTransform Place, Action<int> Show)
    {
        public int Item { get; set; } = -1;
    }
}
