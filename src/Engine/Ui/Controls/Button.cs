namespace Kelthorn.Engine;

public class Button : Selectable, IClickable, ISubmittable
{
    public event Action? Clicked;

    /// <summary>What a click does, also when the button is switched off.</summary>
    public void Click() => Clicked?.Invoke();

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.Button == 0) OnSubmit();
    }

    public virtual void OnSubmit()
    {
        if (IsInteractable) Click();
    }
}
