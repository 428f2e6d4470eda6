using Kelthorn.Engine;

namespace Kelthorn.Ui;

/// <summary>
/// While something lies over the whole page, keys and game pad belong to it; then they go on where they were. Several can lie over each other, and come and go in
/// any order: what lies on top has them.
/// </summary>
internal sealed class FocusScope
{
    /// <summary>What goes with its scene never gives them back, and must not be kept for that.</summary>
    private static readonly WeakReference<FocusScope?> top = new(null);

    private FocusScope? below, above;
    private SceneObject? first, formerSelected, formerFirst;
    private bool couldNavigate, isTaken;

    /// <param name="first">Where they begin.</param>
    /// <param name="isWhole">It is all that there is to press, so it needn't be looked for.</param>
    public void Take(SceneObject? first, bool isWhole = false)
    {
        var events = EventSystem.Current;
        this.first = first;
        if (!isTaken) Join(events);
        var selected = events.ShowsFocus || isWhole ? first : null;
        if (above is not null)
        {
            (above.formerSelected, above.formerFirst, above.couldNavigate) = (selected, first, true);
            return;
        }
        events.SendsNavigation = true;
        events.FirstSelected = first;
        events.Select(selected);
    }

    public void GiveBack()
    {
        if (!isTaken) return;
        isTaken = false;
        below?.above = above;
        if (above is not null)
        {
            above.below = below;
            (above.formerSelected, above.formerFirst, above.couldNavigate) = (formerSelected, formerFirst, couldNavigate);
        }
        else
        {
            top.SetTarget(below);
            var events = EventSystem.Current;
            (events.FirstSelected, events.SendsNavigation) = (formerFirst, couldNavigate);
            events.Select(events.ShowsFocus ? formerSelected.Alive() : null);
        }
        below = above = null;
    }

    /// <summary>Finds its place among the others.</summary>
    private void Join(EventSystem events)
    {
        isTaken = true;
        top.TryGetTarget(out below);
        while (below?.LiesOver(first) == true) (above, below) = (below, below.below);
        below?.above = this;
        if (above is not null)
        {
            above.below = this;
            (formerSelected, formerFirst, couldNavigate) = (above.formerSelected, above.formerFirst, above.couldNavigate);
            return;
        }
        top.SetTarget(this);
        (formerSelected, formerFirst, couldNavigate) = (events.Selected, events.FirstSelected, events.SendsNavigation);
    }

    private bool LiesOver(SceneObject? other) => first.IsAlive() && other is not null && Canvas.DrawingOrder.Compare(first.Transform, other.Transform) > 0;
}
