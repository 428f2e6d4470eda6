using Kelthorn.Engine;

namespace Kelthorn.Ui;

/// <summary>
/// Gives the keyboard and game pad focus to an overlay, such as a popup, and returns it to the page when the overlay closes. Several
/// overlays can open and close in any order. The topmost one always has the focus.
/// </summary>
internal sealed class FocusScope
{
    /// <summary>
    /// The topmost active scope. The reference is weak, because a scope can disappear with its scene without returning the focus.
    /// </summary>
    private static readonly WeakReference<FocusScope?> top = new(null);

    /// <summary>The next active scope below this one.</summary>
    private FocusScope? below;

    /// <summary>The next active scope above this one.</summary>
    private FocusScope? above;

    /// <summary>Element that is selected first in this overlay.</summary>
    private SceneObject? first;

    // State of the event system to restore when this scope returns the focus
    private SceneObject? formerSelected, formerFirst;
    private bool couldNavigate;

    private bool isTaken;

    /// <summary>Gives the focus to this overlay. Call this again to change the element that is selected first.</summary>
    /// <param name="first">Element to select first.</param>
    /// <param name="isWhole">
    /// Whether this is the overlay's only control. It is then selected even while the player is using the mouse.
    /// </param>
    public void Take(SceneObject? first, bool isWhole = false)
    {
        var events = EventSystem.Current;
        this.first = first;
        if (!isTaken) Join(events);

        var selected = events.ShowsFocus || isWhole ? first : null;
        if (above is not null)
        {
            // The overlay above passes the focus on when it closes.
            above.formerSelected = selected;
            above.formerFirst = first;
            above.couldNavigate = true;
            return;
        }

        events.SendsNavigation = true;
        events.FirstSelected = first;
        events.Select(selected);
    }

    /// <summary>Returns the focus to the overlay or page below. Does nothing if this scope isn't active.</summary>
    public void GiveBack()
    {
        if (!isTaken) return;
        isTaken = false;

        below?.above = above;
        if (above is not null)
        {
            above.below = below;
            above.formerSelected = formerSelected;
            above.formerFirst = formerFirst;
            above.couldNavigate = couldNavigate;
        }
        else
        {
            top.SetTarget(below);
            var events = EventSystem.Current;
            events.FirstSelected = formerFirst;
            events.SendsNavigation = couldNavigate;
            events.Select(events.ShowsFocus ? formerSelected.Alive() : null);
        }
        below = above = null;
    }

    /// <summary>Inserts this scope between the others, in drawing order, and stores the state to restore.</summary>
    private void Join(EventSystem events)
    {
        isTaken = true;
        top.TryGetTarget(out below);
        while (below?.LiesOver(first) == true) (above, below) = (below, below.below);
        below?.above = this;

        if (above is not null)
        {
            above.below = this;
            formerSelected = above.formerSelected;
            formerFirst = above.formerFirst;
            couldNavigate = above.couldNavigate;
            return;
        }

        top.SetTarget(this);
        formerSelected = events.Selected;
        formerFirst = events.FirstSelected;
        couldNavigate = events.SendsNavigation;
    }

    /// <summary>Whether this overlay is drawn in front of another element.</summary>
    private bool LiesOver(SceneObject? other) => first.IsAlive() && other is not null && Canvas.DrawingOrder.Compare(first.Transform, other.Transform) > 0;
}
