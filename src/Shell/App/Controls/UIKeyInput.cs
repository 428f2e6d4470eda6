using System.Numerics;
using Kelthorn.Engine;

namespace Kelthorn.App;

/// <summary>Handles keyboard, gamepad, mouse and touch input for the user interface.</summary>
public sealed class UIKeyInput : InputModule, IUIKeyTarget
{
    /// <summary>Delay before a held direction moves the selection again, in seconds.</summary>
    private const double RepeatDelay = 0.2;

    /// <summary>Maximum number of attempts per second to move the selection while a direction is held.</summary>
    private const double MovesPerSecond = 10;

    private static readonly KeyAction[] directionKeys = [KeyAction.Left, KeyAction.Right, KeyAction.Down, KeyAction.Up];

    /// <summary>
    /// The player's keyboard and gamepad. <see cref="GameInputManager.Device"/> can't be used here, because it is disabled in menus.
    /// </summary>
    private readonly GamepadDevice device = new(GamepadType.Android, DeviceInput.Any);

    /// <summary>Earliest time at which a held direction can move the selection again, in seconds of real time.</summary>
    private double nextMoveTime;

    /// <summary>
    /// When the selection last moved, in seconds of real time. <see cref="double.MinValue"/> if the most recent attempt didn't move it.
    /// </summary>
    private double lastMoveTime = double.MinValue;

    public static IUIKeyTarget? Instance { get; private set; }

    public void Select(SceneObject element) => Events.FirstSelected = element;

    public override void Process()
    {
        device.Tick();
        if (!Events.SendsNavigation && Stage.Input.IsPadPressed) ShowFocus();
        if (!SendUpdateSelected() && CanNavigate && !IsSelectionBlocked)
        {
            SendSubmitOrCancel();                           // first, because it applies to the element that is still selected
            SendNavigation();
        }
        ProcessPointer();
    }

    protected override void OnCreated() => Instance = this;

    /// <summary>Moves the selection when a direction is pressed, and repeatedly while it is held.</summary>
    private void SendNavigation()
    {
        double now = Time.UnscaledNow;
        float x = GetDirection(KeyAction.Left, KeyAction.Right, AxisAction.Horizontal);
        float y = GetDirection(KeyAction.Down, KeyAction.Up, AxisAction.Vertical);
        var direction = new Vector2(x, y);
        if (!IsPushed(direction)) return;
        if (!IsDirectionPressed && (now <= nextMoveTime || now <= lastMoveTime + RepeatDelay)) return;

        lastMoveTime = SendMove(direction) ? now : double.MinValue;
        nextMoveTime = now + 1 / MovesPerSecond;
    }

    /// <summary>Whether the transition screen blocks input to the selected element.</summary>
    private static bool IsSelectionBlocked =>
        Events.Selected is { } selected && UITransitionEffect.Exists && UITransitionEffect.I.BlocksInputTo(selected);

    private bool IsDirectionPressed => directionKeys.Any(key => device.GetButtonState(key) == KeyState.Down);

    /// <summary>Returns the pressed direction on one axis, from -1 to 1. Keys take priority over the gamepad's stick.</summary>
    private float GetDirection(KeyAction negativeKey, KeyAction positiveKey, AxisAction axis)
    {
        int keys = (device.IsHeld(positiveKey) ? 1 : 0) - (device.IsHeld(negativeKey) ? 1 : 0);
        return keys != 0 ? keys : device.GetAxis(axis);
    }

    private void SendSubmitOrCancel()
    {
        if (device.GetButtonState(KeyAction.Submit) == KeyState.Down || Stage.Input.WentDown(KeyCode.Space))
        {
            SendSubmit();
        }
        if (device.GetButtonState(KeyAction.Back) == KeyState.Down) SendCancel();
    }
}
