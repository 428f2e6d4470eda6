namespace Kelthorn.Engine;

/// <summary>Base class of layouts that arrange children in a single row or column.</summary>
/// <param name="line">Axis along which the children are arranged: 0 for x, 1 for y.</param>
public abstract class LineLayout(int line) : LayoutGroup
{
    /// <summary>Space between two adjacent children, in canvas units.</summary>
    public float Spacing { get; set { field = value; MarkStale(); } }

    /// <summary>Whether children fill the full height of a row, or the full width of a column.</summary>
    public bool Stretches { get; set { field = value; MarkStale(); } }

    protected override float Measure(int axis)
    {
        var (start, end) = Padding.Along(axis);
        var items = FindItems();
        float sum = 0;
        float largest = 0;
        foreach (var item in items)
        {
            float size = Preferred(item, axis);
            sum += size;
            largest = MathF.Max(largest, size);
        }

        return start + end + (axis == line ? sum + Spacing * Math.Max(0, items.Count - 1) : largest);
    }

    protected override void Arrange(int axis)
    {
        if (axis == line) ArrangeAlong(axis);
        else ArrangeAcross(axis);
    }

    private void ArrangeAlong(int axis)
    {
        float left = Rect.Size[axis] - Measure(axis);
        var items = FindItems();
        float shares = items.Sum(item => Share(item, axis, left));
        float at = Padding.Along(axis).Start + (shares > 0 ? 0 : left * AlignmentFromStart(axis));

        foreach (var item in items)
        {
            float size = Preferred(item, axis);
            if (shares > 0) size = MathF.Max(0, size + left * Share(item, axis, left) / shares);
            Place(item, axis, at, size);
            at += size + Spacing;
        }
    }

    private void ArrangeAcross(int axis)
    {
        var (start, end) = Padding.Along(axis);
        float room = Rect.Size[axis] - start - end;
        foreach (var item in FindItems())
        {
            float size = Stretches ? room : Preferred(item, axis);
            if (size > room && item.Object.Get<LayoutElement>() is { Yields: true }) size = room;
            Place(item, axis, start + (room - size) * AlignmentFromStart(axis), size);
        }
    }

    /// <summary>Returns a child's share of the spare or missing space, relative to the shares of the other children.</summary>
    /// <param name="item">The child.</param>
    /// <param name="axis">Axis along which the children are arranged: 0 for x, 1 for y.</param>
    /// <param name="left">Spare space, or a negative value if space is missing.</param>
    private static float Share(RectTransform item, int axis, float left)
    {
        if (item.Object.Get<LayoutElement>() is not { } element) return 0;
        if (left >= 0) return element.Flexible;
        return element.Yields ? Preferred(item, axis) : 0;
    }
}
