namespace Kelthorn.Engine;

/// <summary>Base class of layouts that arrange children in a single row or column.</summary>
/// <param name="lineAxis">Axis along which the children are arranged: 0 for x, 1 for y.</param>
public abstract class LineLayout(int lineAxis) : LayoutGroup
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
            float size = GetPreferredSize(item, axis);
            sum += size;
            largest = MathF.Max(largest, size);
        }

        return start + end + (axis == lineAxis ? sum + Spacing * Math.Max(0, items.Count - 1) : largest);
    }

    protected override void Arrange(int axis)
    {
        if (axis == lineAxis) ArrangeAlong(axis);
        else ArrangeAcross(axis);
    }

    private void ArrangeAlong(int axis)
    {
        float spareSpace = Rect.Size[axis] - Measure(axis);
        var items = FindItems();
        float totalShare = items.Sum(item => GetShare(item, axis, spareSpace));
        float at = Padding.Along(axis).Start + (totalShare > 0 ? 0 : spareSpace * AlignmentFromStart(axis));

        foreach (var item in items)
        {
            float size = GetPreferredSize(item, axis);
            if (totalShare > 0) size = MathF.Max(0, size + spareSpace * GetShare(item, axis, spareSpace) / totalShare);
            Place(item, axis, at, size);
            at += size + Spacing;
        }
    }

    private void ArrangeAcross(int axis)
    {
        var (start, end) = Padding.Along(axis);
        float availableSpace = Rect.Size[axis] - start - end;
        foreach (var item in FindItems())
        {
            float size = Stretches ? availableSpace : GetPreferredSize(item, axis);
            if (size > availableSpace && item.Object.Get<LayoutElement>() is { CanShrink: true }) size = availableSpace;
            Place(item, axis, start + (availableSpace - size) * AlignmentFromStart(axis), size);
        }
    }

    /// <summary>
    /// Returns a child's weight when spare space is distributed or, if there isn't enough space, when the children are shrunk to fit.
    /// </summary>
    /// <param name="item">The child.</param>
    /// <param name="axis">Axis along which the children are arranged: 0 for x, 1 for y.</param>
    /// <param name="spareSpace">Spare space, in canvas units. Negative if there isn't enough space.</param>
    private static float GetShare(RectTransform item, int axis, float spareSpace)
    {
        if (item.Object.Get<LayoutElement>() is not { } element) return 0;
        if (spareSpace >= 0) return element.FlexWeight;
        return element.CanShrink ? GetPreferredSize(item, axis) : 0;
    }
}
