using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>
/// Base class of input modules, which decide which devices control the user interface, and how. The <see cref="EventSystem"/> uses the most
/// recently enabled module that is supported.
/// </summary>
public abstract class InputModule : Component
{
    /// <summary>Minimum stick deflection that counts as input, from 0 to 1. Sticks rarely return exactly to their centre.</summary>
    private const float DeadZone = 0.6f;

    private EventSystem? system;

    public virtual bool IsSupported => true;

    protected static EventSystem Events => EventSystem.Current;

    /// <summary>Whether the player can currently navigate the user interface with keys and gamepads.</summary>
    protected static bool CanNavigate => Events is { TakesInput: true, SendsNavigation: true };

    /// <summary>Processes this frame's input. Called every frame while the module is active, before other frame callbacks.</summary>
    public abstract void Process();

    /// <summary>Called when another module takes over. Clears the selection.</summary>
    public virtual void Deactivate() => Events.Select(null);

    protected internal override void OnEnabled()
    {
        system = Events;
        system.Register(this);
    }

    protected internal override void OnDisabled() => system?.Unregister(this);

    /// <summary>Processes this frame's mouse and touch input.</summary>
    protected void ProcessPointer() => Events.Pointers.Process(Stage.Input);

    /// <summary>
    /// Calls <see cref="ISelectionUpdate.OnUpdateSelected"/> on the selected element. Returns whether the element used the keyboard input.
    /// </summary>
    protected bool SendUpdateSelected()
    {
        bool used = false;
        EventSystem.Send<ISelectionUpdate>(Events.Selected, s => used |= s.OnUpdateSelected());
        return used;
    }

    /// <summary>Whether a stick is pushed beyond its dead zone.</summary>
    protected static bool IsPushed(Vector2 stick) => MathF.Max(MathF.Abs(stick.X), MathF.Abs(stick.Y)) > DeadZone;

    /// <summary>
    /// Moves the selection in the direction of a stick, or selects the first element if there is no selection. Returns whether the
    /// selection has changed.
    /// </summary>
    protected bool SendMove(Vector2 stick)
    {
        if (!IsPushed(stick)) return false;

        bool isHorizontal = MathF.Abs(stick.X) >= MathF.Abs(stick.Y);
        var direction = isHorizontal ? new Vector2(MathF.Sign(stick.X), 0) : new Vector2(0, MathF.Sign(stick.Y));
        var former = Events.Selected;
        Events.ShowsFocus = true;

        if (former is null) SelectFirst();
        else EventSystem.Send<INavigable>(former, s => s.OnMove(direction));

        return Events.Selected != former;
    }

    /// <summary>
    /// Presses the selected element or, if nothing is selected, the page's default action (see <see cref="EventSystem.IsNextStep"/>). If
    /// there is neither, selects the first element.
    /// </summary>
    protected void SendSubmit()
    {
        var element = Events.Selected ?? Navigation.GetNextStep(Events);
        if (element is null) SelectFirst();
        else EventSystem.Send<ISubmittable>(element, s => s.OnSubmit());
    }

    /// <summary>
    /// Shows the focus mark around the selected element. Call this if a gamepad is used while <see cref="EventSystem.SendsNavigation"/> is
    /// off.
    /// </summary>
    protected static void ShowFocus() => Events.ShowsFocus = true;

    protected void SendCancel() => EventSystem.Send<ICancelable>(Events.Selected, s => s.OnCancel());

    private static void SelectFirst()
    {
        Events.ShowsFocus = true;
        Events.Select(Navigation.GetFirst(Events));
    }
}
