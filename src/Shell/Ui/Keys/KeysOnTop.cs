using Kelthorn.Engine;

namespace Kelthorn.Ui;

/// <summary>While something lies over the whole page, keys and game pad belong to it; then they go on where they were.</summary>
internal sealed class KeysOnTop
{
    private SceneObject? formerSelected, formerFirst;
    private bool couldNavigate;

    /// <param name="first">Where they begin.</param>
    /// <param name="isWhole">It is all that there is to press, so it needn't be looked for.</param>
    public void Take(SceneObject? first, bool isWhole = false)
    {
        var events = EventSystem.Current;
        (formerSelected, formerFirst, couldNavigate) = (events.Selected, events.FirstSelected, events.SendsNavigation);
        events.SendsNavigation = true;
        events.FirstSelected = first;
        events.Select(events.ShowsFocus || isWhole ? first : null);
    }

    public void GiveBack()
    {
        var events = EventSystem.Current;
        (events.FirstSelected, events.SendsNavigation) = (formerFirst, couldNavigate);
        events.Select(events.ShowsFocus ? formerSelected.Alive() : null);
    }
}
