namespace Kelthorn.Engine;

/// <summary>Resizes an object to the preferred size of its text or layout group.</summary>
[StepOrder(1000)]
public sealed class SizeFitter : Component
{
    private bool isStale = true;

    public bool FitsWidth { get; set { field = value; MarkStale(); } }

    public bool FitsHeight { get; set { field = value; MarkStale(); } }

    internal void MarkStale() => isStale = true;

    internal void Fit(int axis)
    {
        if (!(axis == 0 ? FitsWidth : FitsHeight)) return;
        var rect = Object.Rect;
        var size = rect.Size;
        float wanted = LayoutGroup.GetPreferredSize(rect, axis);
        if (size[axis] == wanted) return;
        size[axis] = wanted;
        rect.SetSize(size);
    }

    protected internal override void OnEnabled() => MarkStale();

    protected internal override void OnLateFrame()
    {
        if (!isStale) return;
        isStale = false;
        LayoutGroup.RebuildRoot(Object.Rect);
    }
}
