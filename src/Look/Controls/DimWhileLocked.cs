using Kelthorn.Engine;

namespace Kelthorn.Look;

/// <summary>
/// Dims an object while the player isn't allowed to use its button (see <see cref="EventSystem.CanUse"/>), for example because the tutorial
/// is pointing to another one.
/// </summary>
/// <param name="control">The button that the object belongs to.</param>
/// <param name="isChosen">Returns whether the object is the player's current choice, such as the open tab. It is then never dimmed.</param>
public sealed class DimWhileLocked(Selectable control, Func<bool> isChosen) : Component
{
    private CanvasGroup group = null!;

    protected override void OnCreated() => group = Object.GetOrAdd<CanvasGroup>();

    protected override void OnFrame() => group.Alpha = isChosen() || EventSystem.Current.CanUse(control) ? 1 : ButtonFace.DisabledAlpha;
}
