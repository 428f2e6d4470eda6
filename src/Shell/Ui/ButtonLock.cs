using Kelthorn.Engine;

namespace Kelthorn.Ui;

/// <summary>Switches off all that can be pressed below an object, and later exactly that on again.</summary>
internal sealed class ButtonLock
{
    private readonly List<Selectable> closed = [];

    public void Close(SceneObject parent)
    {
        foreach (var button in parent.GetAllInChildren<Selectable>().Where(static button => button.Interactable).ToArray())
        {
            button.Interactable = false;
            closed.Add(button);
        }
    }

    public void Open()
    {
        foreach (var button in closed)
            if (button.IsAlive()) button.Interactable = true;
        closed.Clear();
    }
}
