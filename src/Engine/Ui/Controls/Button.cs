namespace Kelthorn.Engine;

public class Button : Selectable, IClickable, ISubmittable
{
    public event Action? Clicked;

    /// <summary>For one that comes to where another thing was just clicked: the second half of a double click on that doesn't press it.</summary>
    public bool IgnoresStrays { get; set; }

    /// <summary>For one that opens and closes something: the second half of a double click doesn't take the first one back.</summary>
    public bool IsSwitch { get; set; }

    /// <summary>What a click does, also when the button is switched off.</summary>
    public void Click() => Clicked?.Invoke();

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.Button == 0 && !(IgnoresStrays && pointer.IsStray) && !(IsSwitch && pointer.ClickCount == 2)) OnSubmit();
    }

    public virtual void OnSubmit()
    {
        if (IsInteractable) Click();
    }
}
