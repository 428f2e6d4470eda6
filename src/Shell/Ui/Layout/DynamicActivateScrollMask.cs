using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>
/// Deactivates the elements of a long list while they are outside its visible area, which makes lists with hundreds of elements much
/// faster. Call <see cref="Init"/> once the list is filled. The layout is fixed from then on.
/// </summary>
public sealed class DynamicActivateScrollMask : UIScript
{
    /// <summary>Number of frames that the layout needs to position all elements.</summary>
    private const int LayoutFrames = 2;

    private readonly List<RectTransform> elements = [];
    private readonly List<Component> layouts = [];

    public required ScrollView ScrollRect { get; init; }

    /// <summary>Visible area of the list, or null for the whole scroll view.</summary>
    public RectTransform? MaskRectTransform { get; init; }

    /// <summary>
    /// Whether <see cref="Init"/> registers all active children of the content. Otherwise, each element must be registered separately.
    /// </summary>
    public bool IsChildSearchEnabled { get; init; } = true;

    /// <summary>Registers the list's elements. Those outside the visible area are deactivated once the layout has been updated.</summary>
    public void Init()
    {
        if (IsChildSearchEnabled)
        {
            foreach (var child in ScrollRect.Content.Children)
                if (child.Object.ActiveSelf) Register((RectTransform)child);
        }
        RegisterLayout(ScrollRect.Content);
        RunAfterFrames(LayoutFrames, StartMasking);
    }

    public void Register(RectTransform element) => elements.Add(element);

    /// <summary>Registers an element and its layout components, which are disabled once the list has been laid out.</summary>
    public void RegisterMasked(DynamicMaskedObject element)
    {
        Register(element.Object.Rect);
        RegisterLayout(element.Object.Rect);
    }

    /// <summary>Activates the elements in the visible area and deactivates all others.</summary>
    public void UpdateActivation()
    {
        elements.RemoveAll(static element => element.Object.IsDestroyed);
        var visibleArea = MaskRectTransform ?? ScrollRect.Object.Rect;
        foreach (var element in elements) element.Object.SetActive(element.Overlaps(visibleArea));
    }

    private void RegisterLayout(RectTransform rect) =>
        layouts.AddRange(rect.Object.Components.Where(static c => c is LayoutGroup or SizeFitter));

    private void StartMasking()
    {
        foreach (var layout in layouts) layout.Enabled = false;
        ScrollRect.ValueChanged += _ => UpdateActivation();
        UpdateActivation();
    }
}
