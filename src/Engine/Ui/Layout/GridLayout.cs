using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>Children in cells of one size.</summary>
public sealed class GridLayout : LayoutGroup
{
    public Vector2 CellSize { get; set { field = value; MarkStale(); } } = new(100);

    public Vector2 Spacing { get; set { field = value; MarkStale(); } }

    /// <summary>Cells in a row, which fill one after the other; 0 takes as many as there is room for.</summary>
    public int Columns { get; set { field = value; MarkStale(); } }

    /// <summary>Above 0: cells in a column, and the columns fill one after the other.</summary>
    public int Rows { get; set { field = value; MarkStale(); } }

    protected override float Measure(int axis)
    {
        var (start, end) = Padding.Along(axis);
        int count = axis == 0 ? Shape().Columns : Shape().Rows;
        return start + end + Math.Max(0, count * (CellSize[axis] + Spacing[axis]) - Spacing[axis]);
    }

    protected override void Arrange(int axis)
    {
        var (columns, rows) = Shape();
        float first = Padding.Along(axis).Start + (Rect.Size[axis] - Measure(axis)) * AlignmentFromStart(axis);
        var items = FindItems();
        for (int i = 0; i < items.Count; i++)
        {
            int cell = Rows > 0 ? (axis == 0 ? i / rows : i % rows) : axis == 0 ? i % columns : i / columns;
            Place(items[i], axis, first + cell * (CellSize[axis] + Spacing[axis]), CellSize[axis]);
        }
    }

    private (int Columns, int Rows) Shape()
    {
        int count = FindItems().Count;
        if (Rows > 0) return ((count + Rows - 1) / Rows, Math.Min(Rows, Math.Max(count, 1)));
        int columns = Columns;
        if (columns == 0)
        {
            float room = Rect.Width - Padding.Left - Padding.Right + Spacing.X;
            columns = Math.Max(1, (int)((room + 0.01f) / (CellSize.X + Spacing.X)));
        }
        return (Math.Min(columns, Math.Max(count, 1)), (count + columns - 1) / columns);
    }
}
