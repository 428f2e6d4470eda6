namespace Kelthorn.Engine;

/// <summary>Children in one line.</summary>
public abstract class LineLayout(int line) : LayoutGroup
{
    /// <summary>Room between two children.</summary>
    public float Spacing { get; set { field = value; MarkStale(); } }

    /// <summary>Children take the whole breadth of the group across the line.</summary>
    public bool Stretches { get; set { field = value; MarkStale(); } }

    protected override float Measure(int axis)
    {
        var (start, end) = Padding.Along(axis);
        var items = FindItems();
        float sum = 0, largest = 0;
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

    /// <summary>How much of the room that is left over, or missing, falls to a child.</summary>
    private static float Share(RectTransform item, int axis, float left)
    {
        if (item.Object.Get<LayoutElement>() is not { } element) return 0;
        return left >= 0 ? element.Flexible : element.Yields ? Preferred(item, axis) : 0;
    }
}
