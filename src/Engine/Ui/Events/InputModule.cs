using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>
/// Decides which devices act on the user interface, and how. The <see cref="EventSystem"/> runs the youngest one that is enabled and supported,
/// once a frame, before all other frame calls.
/// </summary>
public abstract class InputModule : Component
{
    private const float DeadZone = 0.6f;
    private EventSystem? system;

    public virtual bool IsSupported => true;

    protected static EventSystem Events => EventSystem.Current;

    /// <summary>Whether keys and game pads act on the user interface now.</summary>
    protected static bool CanNavigate => Events is { TakesInput: true, SendsNavigation: true };

    public abstract void Process();

    /// <summary>Another module takes over.</summary>
    public virtual void Deactivate() => Events.Select(null);

    protected internal override void OnEnabled()
    {
        system = Events;
        system.Register(this);
    }

    protected internal override void OnDisabled() => system?.Unregister(this);

    /// <summary>Lets mouse and fingers act.</summary>
    protected void ProcessPointer() => Events.Pointers.Process(Stage.Input);

    /// <summary>Tells the selected element that a frame has come; true if it used the keyboard itself.</summary>
    protected bool SendUpdateSelected()
    {
        bool used = false;
        EventSystem.Send<ISelectionUpdate>(Events.Selected, s => used |= s.OnUpdateSelected());
        return used;
    }

    /// <summary>No stick rests quite in the middle.</summary>
    protected static bool IsPushed(Vector2 stick) => MathF.Max(MathF.Abs(stick.X), MathF.Abs(stick.Y)) > DeadZone;

    /// <summary>Moves the selection towards where a stick points; with nothing selected, selects the first element. True if the selection has changed.</summary>
    protected bool SendMove(Vector2 stick)
    {
        if (!IsPushed(stick)) return false;
        var direction = MathF.Abs(stick.X) >= MathF.Abs(stick.Y) ? new Vector2(MathF.Sign(stick.X), 0) : new Vector2(0, MathF.Sign(stick.Y));
        var former = Events.Selected;
        Events.ShowsFocus = true;
        if (former is null) SelectFirst();
        else EventSystem.Send<INavigable>(former, s => s.OnMove(direction));
        return Events.Selected != former;
    }

    /// <summary>Confirms what is selected, or else the page's next step. If there is none, the first element is selected, to be confirmed by the next press.</summary>
    protected void SendSubmit()
    {
        if ((Events.Selected ?? Navigation.NextStep(Events)) is { } element) EventSystem.Send<ISubmittable>(element, s => s.OnSubmit());
        else SelectFirst();
    }

    /// <summary>The player has keys or a game pad in his hands, though they act on something else now.</summary>
    protected static void ShowFocus() => Events.ShowsFocus = true;

    protected void SendCancel() => EventSystem.Send<ICancelable>(Events.Selected, s => s.OnCancel());

    private static void SelectFirst()
    {
        Events.ShowsFocus = true;
        Events.Select(Navigation.First(Events));
    }
}
