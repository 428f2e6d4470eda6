using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>
/// A list of any length that is made of no more cells than can be seen, and uses them again while it is scrolled. There are as many in a row as fit.
/// It opens row by row, one in a frame, beginning with the frame after its page.
/// </summary>
public sealed class LongList : UIScript
{
    /// <summary>Rows beyond either edge, so that keys find what comes next.</summary>
    private const int HiddenRows = 1;

    /// <summary>Room for shadows.</summary>
    private const float Margin = 20;

    private readonly ScrollView scroll;
    private readonly Vector2 cellSize, step;
    private readonly Func<RectTransform, Action<int>> makeCell;
    private Cell?[] cells = [];
    private int count, columns = 1, rows;
    private bool isNew = true, isStale = true, isGrowing;

    private LongList(ScrollView scroll, Vector2 cellSize, Vector2 spacing, Func<RectTransform, Action<int>> makeCell) =>
        (this.scroll, this.cellSize, step, this.makeCell) = (scroll, cellSize, cellSize + spacing, makeCell);

    /// <summary>How many things it shows.</summary>
    public int Count
    {
        get => count;
        set
        {
            count = value;
            Refresh();
        }
    }

    /// <summary>It fills its parent.</summary>
    /// <param name="makeCell">Builds what stands in a cell, and returns what shows the thing of a number there.</param>
    public static LongList Build(RectTransform parent, Vector2 cellSize, Vector2 spacing, Func<RectTransform, Action<int>> makeCell)
    {
        var scroll = ScrollView.Create(parent, "List");
        return scroll.Object.Add(new LongList(scroll, cellSize, spacing, makeCell));
    }

    /// <summary>The things are others now, or look different.</summary>
    public void Refresh() => isStale = true;

    /// <summary>Stands at once where a thing can be seen, in the middle if possible.</summary>
    public void JumpTo(int item)
    {
        Measure();
        scroll.StopMovement();
        float top = item / columns * step.Y - (scroll.Viewport.Height - cellSize.Y) / 2;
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
        rows = (int)MathF.Ceiling(room.Y / step.Y) + 1 + 2 * HiddenRows;
        int all = (count + columns - 1) / columns;
        scroll.Content.SetHeight(all == 0 ? 0 : all * step.Y - step.Y + cellSize.Y + 2 * Margin);
        foreach (var cell in cells) cell?.Item = -1;
        foreach (var left in cells.Skip(columns * rows)) left?.Place.Object.Destroy();
        Array.Resize(ref cells, columns * rows);
        isStale = false;
    }

    /// <summary>The thing of a number always has the same cell, as long as the list keeps its size: what stays in sight isn't touched.</summary>
    private void Fill()
    {
        int first = Math.Max(0, (int)((scroll.Content.AnchoredPosition.Y - Margin) / step.Y) - HiddenRows) * columns;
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
        cell.Place.AnchoredPosition = new(left + item % columns * step.X, -Margin - item / columns * step.Y);
        cell.Place.Object.SetActive(true);
        cell.Show(item);
        LayoutGroup.RebuildNow(cell.Place);
    }

    private sealed record Cell(RectTransform Place, Action<int> Show)
    {
        public int Item { get; set; } = -1;
    }
}
