using Kelthorn.Engine;

namespace Kelthorn.Look;

/// <summary>Makes what lies here as faint as a button that is off, as long as the player is being led elsewhere and can't press it.</summary>
/// <param name="control">The button that it belongs to.</param>
/// <param name="isChosen">Whether the page is about it just now: then it stays as it is.</param>
public sealed class DimWhileLocked(Selectable control, Func<bool> isChosen) : Component
{
    private CanvasGroup group = null!;

    protected override void OnCreated() => group = Object.GetOrAdd<CanvasGroup>();

    protected override void OnFrame() => group.Alpha = isChosen() || EventSystem.Current.IsOpen(control) ? 1 : ButtonFace.OffAlpha;
}
