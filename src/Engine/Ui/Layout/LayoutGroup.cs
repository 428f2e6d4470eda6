using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>
/// Base class of components that arrange an object's children. Children without a preferred size keep their current size. The layout is
/// updated before drawing if the children or any sizes have changed. Moving a child from other code doesn't trigger an update.
/// </summary>
[StepOrder(1000)]
public abstract class LayoutGroup : Component, ILayoutItem
{
    private readonly List<RectTransform> items = [];
    private int lastLayoutHash;
    private bool isStale = true;

    public Padding Padding { get; set { field = value; isStale = true; } }

    /// <summary>Alignment of the children within any spare space, from (0, 0) at the bottom left to (1, 1) at the top right.</summary>
    public Vector2 Alignment { get; set { field = value; isStale = true; } } = new(0, 1);

    public RectTransform Rect => Object.Rect;

    public float PreferredWidth => Measure(0);

    public float PreferredHeight => Measure(1);

    /// <summary>
    /// Immediately updates the layout of a rectangle and all its descendants. Call this before reading their sizes or positions.
    /// </summary>
    public static void RebuildNow(RectTransform rect)
    {
        Arrange(rect, 0);
        Arrange(rect, 1);
        MarkUpToDate(rect);
    }

    /// <summary>Returns the preferred width or height of an object, or its current width or height if it has no preference.</summary>
    /// <param name="rect">Rectangle of the object.</param>
    /// <param name="axis">0 for the width, 1 for the height.</param>
    public static float GetPreferredSize(RectTransform rect, int axis) => FindPreferredSize(rect, axis) ?? rect.Size[axis];

    public void MarkStale() => isStale = true;

    /// <summary>
    /// Requests a layout update for a component's object. Call this when the component's preferred size may have changed.
    /// </summary>
    internal static void MarkChanged(Component component)
    {
        if (!component.IsRunning) return;
        component.Object.Get<SizeFitter>()?.MarkStale();
        component.Transform.Parent?.Object.Get<LayoutGroup>()?.MarkStale();
    }

    /// <summary>Updates the layout of a rectangle, starting at the outermost layout group that affects it.</summary>
    internal static void RebuildRoot(RectTransform rect)
    {
        while (rect.Parent is RectTransform parent && parent.Object.Get<LayoutGroup>() is { IsRunning: true }) rect = parent;
        RebuildNow(rect);
    }

    /// <summary>Returns the active children that take part in the layout, in order. The list is reused by the next call.</summary>
    protected List<RectTransform> FindItems()
    {
        items.Clear();
        var children = Rect.Children;
        for (int i = 0; i < children.Count; i++)
        {
            if (children[i] is not RectTransform child || !child.Object.ActiveSelf) continue;
            if (child.Object.Get<LayoutElement>() is not { IsIgnored: true }) items.Add(child);
        }
        return items;
    }

    /// <summary>
    /// Returns the <see cref="Alignment"/> along an axis (0 for x, 1 for y), from 0 at the left or top to 1 at the right or bottom.
    /// </summary>
    protected float AlignmentFromStart(int axis) => axis == 0 ? Alignment.X : 1 - Alignment.Y;

    /// <summary>Returns the group's preferred size along an axis (0 for x, 1 for y), including its padding.</summary>
    protected abstract float Measure(int axis);

    /// <summary>Sets the children's sizes and positions along an axis (0 for x, 1 for y). Called for the x axis first.</summary>
    protected abstract void Arrange(int axis);

    /// <summary>Sets the size and position of a child along an axis.</summary>
    /// <param name="child">The child to place.</param>
    /// <param name="axis">0 for x, 1 for y.</param>
    /// <param name="start">Distance from the left or top edge of the group to the child.</param>
    /// <param name="size">Width or height of the child.</param>
    protected static void Place(RectTransform child, int axis, float start, float size)
    {
        if (child.AnchorMin != Vector2.UnitY || child.AnchorMax != Vector2.UnitY)
        {
            var own = child.Size;
            child.Anchor(0, 1);
            child.SizeDelta = own;
        }

        var newSize = child.SizeDelta;
        if (newSize[axis] != size)
        {
            newSize[axis] = size;
            child.SizeDelta = newSize;
        }

        var at = child.AnchoredPosition;
        float to = axis == 0 ? start + size * child.Pivot.X : -start - size * (1 - child.Pivot.Y);
        if (at[axis] == to) return;
        at[axis] = to;
        child.AnchoredPosition = at;
    }

    protected internal override void OnEnabled() => MarkStale();

    protected internal override void OnLateFrame()
    {
        if (isStale || lastLayoutHash != GetLayoutHash()) RebuildRoot(Rect);
    }

    /// <summary>
    /// Returns the preferred width (axis 0) or height (axis 1) reported by an object's components, or null if none of them reports one.
    /// </summary>
    private static float? FindPreferredSize(RectTransform rect, int axis)
    {
        float? largest = null;
        var components = rect.Object.Components;

        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is LayoutElement element)
            {
                float? overridden = axis == 0 ? element.PreferredWidth : element.PreferredHeight;
                if (overridden is not null) return overridden;
            }

            if (components[i] is ILayoutItem item and not LayoutGroup { Enabled: false })
            {
                float preferred = axis == 0 ? item.PreferredWidth : item.PreferredHeight;
                largest = MathF.Max(largest ?? 0, preferred);
            }
        }

        return largest;
    }

    private static void Arrange(RectTransform rect, int axis)
    {
        if (!rect.Object.ActiveSelf) return;
        if (rect.Object.Get<SizeFitter>() is { Enabled: true } fitter) fitter.Fit(axis);
        if (rect.Object.Get<LayoutGroup>() is { Enabled: true } group) group.Arrange(axis);

        var children = rect.Children;
        for (int i = 0; i < children.Count; i++)
            if (children[i] is RectTransform child) Arrange(child, axis);
    }

    /// <summary>Marks all layout groups at and below a rectangle as up to date.</summary>
    private static void MarkUpToDate(RectTransform rect)
    {
        if (!rect.Object.ActiveSelf) return;
        if (rect.Object.Get<LayoutGroup>() is { } group)
        {
            group.lastLayoutHash = group.GetLayoutHash();
            group.isStale = false;
        }

        var children = rect.Children;
        for (int i = 0; i < children.Count; i++)
            if (children[i] is RectTransform child) MarkUpToDate(child);
    }

    /// <summary>
    /// Returns a hash of the group's size, its children and their sizes. If the hash has changed, the layout needs an update.
    /// </summary>
    private int GetLayoutHash()
    {
        var hash = new HashCode();
        hash.Add(Rect.Size);
        foreach (var item in FindItems())
        {
            hash.Add(item);
            hash.Add(item.Size);
        }
        return hash.ToHashCode();
    }
}
