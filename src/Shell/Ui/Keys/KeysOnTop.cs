using Kelthorn.Engine;

namespace Kelthorn.Ui;

/// <summary>
/// While something lies over the whole page, keys and game pad belong to it; then they go on where they were. Several can lie over each other, and go in any order.
/// </summary>
internal sealed class KeysOnTop
{
    /// <summary>What goes with its scene never gives them back, and must not be kept for that.</summary>
    private static readonly WeakReference<KeysOnTop?> top = new(null);

    private KeysOnTop? below, above;
    private SceneObject? formerSelected, formerFirst;
    private bool couldNavigate, isTaken;

    /// <param name="first">Where they begin.</param>
    /// <param name="isWhole">It is all that there is to press, so it needn't be looked for.</param>
    public void Take(SceneObject? first, bool isWhole = false)
    {
        var events = EventSystem.Current;
        if (!isTaken)
        {
            (formerSelected, formerFirst, couldNavigate) = (events.Selected, events.FirstSelected, events.SendsNavigation);
            isTaken = true;
            if (top.TryGetTarget(out below)) below.above = this;
            top.SetTarget(this);
        }
        events.SendsNavigation = true;
        events.FirstSelected = first;
        events.Select(events.ShowsFocus || isWhole ? first : null);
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
}
