namespace Kelthorn.Engine;

public class Button : Selectable, IClickable, ISubmittable
{
    public event Action? Clicked;

    /// <summary>
    /// Whether to ignore the second click of a double-click that began on another element. Set this for buttons that appear or move under
    /// the pointer after a click.
    /// </summary>
    public bool IgnoresStrayClicks { get; set; }

    /// <summary>
    /// Whether to ignore the second click of a double-click. Set this for buttons that open something, so that a double-click doesn't
    /// immediately close it again.
    /// </summary>
    public bool IgnoresSecondClick { get; set; }

    /// <summary>Raises <see cref="Clicked"/>, even if the button is disabled.</summary>
    public void Click() => Clicked?.Invoke();

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.Button != 0) return;
        if (IgnoresStrayClicks && pointer.IsStrayClick) return;
        if (IgnoresSecondClick && pointer.ClickCount == 2) return;
        OnSubmit();
    }

    public virtual void OnSubmit()
    {
        if (IsInteractable) Click();
    }
}
