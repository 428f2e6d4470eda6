using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>
/// Switches off what of a long list lies outside of its window: a list of hundreds then costs as much as what is seen of it. Call <see cref="Init"/> when the
/// list is filled. From then on its layout stands still.
/// </summary>
public sealed class DynamicActivateScrollMask : UIScript
{
    /// <summary>Until the layout has put everything in its place.</summary>
    private const int LayoutFrames = 2;

    private readonly List<RectTransform> elements = [];
    private readonly List<Component> layouts = [];

    public required ScrollView ScrollRect { get; init; }

    /// <summary>What is seen of the list; the whole scroll view unless told otherwise.</summary>
    public RectTransform? MaskRectTransform { get; init; }

    /// <summary>Takes every child of the content; else only those that register.</summary>
    public bool IsChildSearchEnabled { get; init; } = true;

    public void Init()
    {
        if (IsChildSearchEnabled)
        {
            foreach (var child in ScrollRect.Content.Children)
                if (child.Object.ActiveSelf) Register((RectTransform)child);
        }
        RegisterLayout(ScrollRect.Content);
        RunAfterFrames(LayoutFrames, Begin);
    }

    public void Register(RectTransform element) => elements.Add(element);

    /// <summary>An element with a layout of its own.</summary>
    public void RegisterMasked(DynamicMaskedObject element)
    {
        Register(element.Object.Rect);
        RegisterLayout(element.Object.Rect);
    }

    public void UpdateActivation()
    {
        elements.RemoveAll(static element => element.Object.IsDestroyed);
        var window = MaskRectTransform ?? ScrollRect.Object.Rect;
        foreach (var element in elements) element.Object.SetActive(element.Overlaps(window));
    }

    private void RegisterLayout(RectTransform rect) =>
        layouts.AddRange(rect.Object.Components.Where(static c => c is LayoutGroup or SizeFitter));

    private void Begin()
    {
        foreach (var layout in layouts) layout.Enabled = false;
        ScrollRect.ValueChanged += _ => UpdateActivation();
        UpdateActivation();
    }
}
