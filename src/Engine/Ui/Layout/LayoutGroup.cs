using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>
/// Puts the children of its object in order whenever they, or its own size, have changed: after all other late frame calls, before drawing.
/// Children that know their preferred size get it, others keep theirs. Where code moves a child meanwhile, it stays until the next change.
/// </summary>
[StepOrder(1000)]
public abstract class LayoutGroup : Component, ILayoutItem
{
    private readonly List<RectTransform> items = [];
    private int arranged;
    private bool isStale = true;

    public Padding Padding { get; set { field = value; isStale = true; } }

    /// <summary>Where the children stand when there is room left: 0, 0 lower left, 0.5, 0.5 in the middle, 0, 1 upper left.</summary>
    public Vector2 Alignment { get; set { field = value; isStale = true; } } = new(0, 1);

    public RectTransform Rect => Object.Rect;

    public float PreferredWidth => Measure(0);

    public float PreferredHeight => Measure(1);

    /// <summary>Lays out everything at and below a rectangle, so that its sizes and places are right now.</summary>
    public static void RebuildNow(RectTransform rect)
    {
        Arrange(rect, 0);
        Arrange(rect, 1);
        Remember(rect);
    }

    /// <summary>The room that an object would like to have along the x (0) or y (1) axis.</summary>
    public static float Preferred(RectTransform rect, int axis) => KnownSize(rect, axis) ?? rect.Size[axis];

    public void MarkStale() => isStale = true;

    /// <summary>The preferred size of a component may be another one now.</summary>
    internal static void MarkChanged(Component component)
    {
        if (!component.IsRunning) return;
        component.Object.Get<SizeFitter>()?.MarkStale();
        component.Transform.Parent?.Object.Get<LayoutGroup>()?.MarkStale();
    }

    /// <summary>Lays out the outermost group that has a say in a rectangle's place.</summary>
    internal static void RebuildRoot(RectTransform rect)
    {
        while (rect.Parent is RectTransform parent && parent.Object.Get<LayoutGroup>() is { IsRunning: true }) rect = parent;
        RebuildNow(rect);
    }

    /// <summary>The children that take part, in order; the list is used again by the next call.</summary>
    protected List<RectTransform> FindItems()
    {
        items.Clear();
        var children = Rect.Children;
        for (int i = 0; i < children.Count; i++)
            if (children[i] is RectTransform child && child.Object.ActiveSelf && child.Object.Get<LayoutElement>() is not { IsIgnored: true }) items.Add(child);
        return items;
    }

    /// <summary><see cref="Alignment"/> counted as places are: from the left, or from the top.</summary>
    protected float AlignmentFromStart(int axis) => axis == 0 ? Alignment.X : 1 - Alignment.Y;

    /// <summary>What the children and the padding need together.</summary>
    protected abstract float Measure(int axis);

    /// <summary>Sets sizes and places along one axis; the x axis comes first.</summary>
    protected abstract void Arrange(int axis);

    /// <param name="start">From the left or upper edge of the group to the child.</param>
    protected static void Place(RectTransform child, int axis, float start, float size)
    {
        if (child.AnchorMin != Vector2.UnitY || child.AnchorMax != Vector2.UnitY)
        {
            var own = child.Size;
            child.Anchor(0, 1);
            child.SizeDelta = own;
        }
        var wanted = child.SizeDelta;
        if (wanted[axis] != size)
        {
            wanted[axis] = size;
            child.SizeDelta = wanted;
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
        if (isStale || arranged != Signature()) RebuildRoot(Rect);
    }

    private static float? KnownSize(RectTransform rect, int axis)
    {
        float? known = null;
        var components = rect.Object.Components;
        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is LayoutElement element && (axis == 0 ? element.PreferredWidth : element.PreferredHeight) is { } told) return told;
            if (components[i] is ILayoutItem item and not LayoutGroup { Enabled: false }) known = MathF.Max(known ?? 0, axis == 0 ? item.PreferredWidth : item.PreferredHeight);
        }
        return known;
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

    private static void Remember(RectTransform rect)
    {
        if (!rect.Object.ActiveSelf) return;
        if (rect.Object.Get<LayoutGroup>() is { } group) (group.arranged, group.isStale) = (group.Signature(), false);
        var children = rect.Children;
        for (int i = 0; i < children.Count; i++)
            if (children[i] is RectTransform child) Remember(child);
    }

    /// <summary>Differs when the layout may have to.</summary>
    private int Signature()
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
