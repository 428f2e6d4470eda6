using System.Numerics;
using Kelthorn.Engine;

namespace Kelthorn.App;

/// <summary>Lets keyboard, game pads, the mouse and fingers act on the user interface.</summary>
public sealed class UIKeyInput : InputModule, IUIKeyTarget
{
    private const double RepeatDelay = 0.2, ActionsPerSecond = 10;

    private static readonly KeyAction[] directions = [KeyAction.Left, KeyAction.Right, KeyAction.Down, KeyAction.Up];

    /// <summary>Its own, since the game's is off in the menus.</summary>
    private readonly GamepadDevice device = new(GamepadType.Android, DeviceInput.Any);
    private double nextAction, lastMove = double.MinValue;

    public static IUIKeyTarget? Instance { get; private set; }

    public void Select(SceneObject element) => Events.FirstSelected = element;

    public override void Process()
    {
        device.Tick();
        if (!Events.SendsNavigation && Stage.Input.IsPadPressed) ShowFocus();
        if (!SendUpdateSelected() && CanNavigate)
        {
            SendSubmitOrCancel();                           // on what was marked as he pressed
            SendNavigation();
        }
        ProcessPointer();
    }

    protected override void OnCreated() => Instance = this;

    /// <summary>Each press of a direction moves the selection. One that is held moves it again and again, with a pause after each step that led somewhere.</summary>
    private void SendNavigation()
    {
        double now = Time.UnscaledNow;
        var direction = new Vector2(Along(KeyAction.Left, KeyAction.Right, AxisAction.Horizontal), Along(KeyAction.Down, KeyAction.Up, AxisAction.Vertical));
        if (!IsPushed(direction) || (!IsNew && (now <= nextAction || now <= lastMove + RepeatDelay))) return;
        lastMove = SendMove(direction) ? now : double.MinValue;
        nextAction = now + 1 / ActionsPerSecond;
    }

    private bool IsNew => directions.Any(key => device.GetButtonState(key) == KeyState.Down);

    private float Along(KeyAction back, KeyAction forth, AxisAction axis)
    {
        int keys = (device.IsHeld(forth) ? 1 : 0) - (device.IsHeld(back) ? 1 : 0);
        return keys != 0 ? keys : device.GetAxis(axis);
    }

    private void SendSubmitOrCancel()
    {
        if (device.GetButtonState(KeyAction.Submit) == KeyState.Down || Stage.Input.WentDown(KeyCode.Space)) SendSubmit();
        if (device.GetButtonState(KeyAction.Back) == KeyState.Down) SendCancel();
    }
}
