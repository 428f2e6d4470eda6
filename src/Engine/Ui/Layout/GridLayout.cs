using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>Arranges children in a grid of equally sized cells.</summary>
public sealed class GridLayout : LayoutGroup
{
    public Vector2 CellSize { get; set { field = value; MarkStale(); } } = new(100);

    public Vector2 Spacing { get; set { field = value; MarkStale(); } }

    /// <summary>Number of cells per row, or 0 for as many as fit. The grid is filled row by row.</summary>
    public int Columns { get; set { field = value; MarkStale(); } }

    /// <summary>
    /// Number of cells per column. If above 0, the grid is filled column by column, and <see cref="Columns"/> is ignored.
    /// </summary>
    public int Rows { get; set { field = value; MarkStale(); } }

    protected override float Measure(int axis)
    {
        var (start, end) = Padding.Along(axis);
        int count = axis == 0 ? CountCells().Columns : CountCells().Rows;
        return start + end + Math.Max(0, count * (CellSize[axis] + Spacing[axis]) - Spacing[axis]);
    }

    protected override void Arrange(int axis)
    {
        var (columns, rows) = CountCells();
        float first = Padding.Along(axis).Start + (Rect.Size[axis] - Measure(axis)) * AlignmentFromStart(axis);
        var items = FindItems();

        for (int i = 0; i < items.Count; i++)
        {
            int cell = CellIndex(i, axis, columns, rows);
            Place(items[i], axis, first + cell * (CellSize[axis] + Spacing[axis]), CellSize[axis]);
        }
    }

    /// <summary>Returns the column (axis 0) or row (axis 1) of the child at the given index.</summary>
    private int CellIndex(int item, int axis, int columns, int rows)
    {
        if (Rows > 0) return axis == 0 ? item / rows : item % rows;
        return axis == 0 ? item % columns : item / columns;
    }

    /// <summary>Returns the number of columns and rows that the children need.</summary>
    private (int Columns, int Rows) CountCells()
    {
        int count = FindItems().Count;
        if (Rows > 0) return ((count + Rows - 1) / Rows, Math.Min(Rows, Math.Max(count, 1)));

        int columns = Columns;
        if (columns == 0)
        {
            const float tolerance = 0.01f; // prevents rounding errors from costing a column
            float availableWidth = Rect.Width - Padding.Left - Padding.Right + Spacing.X;
            columns = Math.Max(1, (int)((availableWidth + tolerance) / (CellSize.X + Spacing.X)));
        }
        return (Math.Min(columns, Math.Max(count, 1)), (count + columns - 1) / columns);
    }
}
