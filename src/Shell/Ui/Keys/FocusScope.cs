using Kelthorn.Engine;

namespace Kelthorn.Ui;

/// <summary>
/// Gives the keyboard and gamepad focus to an overlay, such as a popup, and returns it to the page when the overlay closes. Several
/// overlays can open and close in any order. The topmost one always has the focus.
/// </summary>
internal sealed class FocusScope
{
    /// <summary>
    /// The topmost active scope. The reference is weak, because a scope can disappear with its scene without returning the focus.
    /// </summary>
    private static readonly WeakReference<FocusScope?> topScope = new(null);

    /// <summary>The next active scope below this one.</summary>
    private FocusScope? scopeBelow;

    /// <summary>The next active scope above this one.</summary>
    private FocusScope? scopeAbove;

    /// <summary>Element that is selected first in this overlay.</summary>
    private SceneObject? firstElement;

    // State of the event system to restore when this scope returns the focus
    private SceneObject? previousSelected, previousFirstSelected;
    private bool sentNavigation;

    private bool isActive;

    /// <summary>Gives the focus to this overlay. Call this again to change the element that is selected first.</summary>
    /// <param name="firstElement">Element to select first.</param>
    /// <param name="isOnlyControl">
    /// Whether this is the overlay's only control. It is then selected even while the player is using the mouse.
    /// </param>
    public void TakeFocus(SceneObject? firstElement, bool isOnlyControl = false)
    {
        var events = EventSystem.Current;
        this.firstElement = firstElement;
        if (!isActive) Insert(events);

        var selected = events.ShowsFocus || isOnlyControl ? firstElement : null;
        if (scopeAbove is not null)
        {
            // The overlay above passes the focus on when it closes.
            scopeAbove.previousSelected = selected;
            scopeAbove.previousFirstSelected = firstElement;
            scopeAbove.sentNavigation = true;
            return;
        }

        events.SendsNavigation = true;
        events.FirstSelected = firstElement;
        events.Select(selected);
    }

    /// <summary>Returns the focus to the overlay or page below. Does nothing if this scope isn't active.</summary>
    public void ReturnFocus()
    {
        if (!isActive) return;
        isActive = false;

        scopeBelow?.scopeAbove = scopeAbove;
        if (scopeAbove is not null)
        {
            scopeAbove.scopeBelow = scopeBelow;
            scopeAbove.previousSelected = previousSelected;
            scopeAbove.previousFirstSelected = previousFirstSelected;
            scopeAbove.sentNavigation = sentNavigation;
        }
        else
        {
            topScope.SetTarget(scopeBelow);
            var events = EventSystem.Current;
            events.FirstSelected = previousFirstSelected;
            events.SendsNavigation = sentNavigation;
            events.Select(events.ShowsFocus ? previousSelected.Alive() : null);
        }
        scopeBelow = scopeAbove = null;
    }

    /// <summary>Inserts this scope among the others in drawing order, and remembers which element had the focus before.</summary>
    private void Insert(EventSystem events)
    {
        isActive = true;
        topScope.TryGetTarget(out scopeBelow);
        while (scopeBelow?.IsInFrontOf(firstElement) == true) (scopeAbove, scopeBelow) = (scopeBelow, scopeBelow.scopeBelow);
        scopeBelow?.scopeAbove = this;

        if (scopeAbove is not null)
        {
            scopeAbove.scopeBelow = this;
            previousSelected = scopeAbove.previousSelected;
            previousFirstSelected = scopeAbove.previousFirstSelected;
            sentNavigation = scopeAbove.sentNavigation;
            return;
        }

        topScope.SetTarget(this);
        previousSelected = events.Selected;
        previousFirstSelected = events.FirstSelected;
        sentNavigation = events.SendsNavigation;
    }

    /// <summary>Returns whether this overlay is drawn in front of the given element.</summary>
    private bool IsInFrontOf(SceneObject? other) =>
        firstElement.IsAlive()
        && other is not null
        && Canvas.DrawingOrder.Compare(firstElement.Transform, other.Transform) > 0;
}
