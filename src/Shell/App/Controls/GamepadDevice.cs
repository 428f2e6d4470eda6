using Kelthorn.Content;
using Kelthorn.Engine;

namespace Kelthorn.App;

/// <summary>What one player holds in his hands: a game pad, and for the first player also the keyboard.</summary>
/// <param name="index">0, 1 or <see cref="DeviceInput.Any"/>.</param>
public sealed class GamepadDevice(GamepadType type, int index)
{
    /// <summary>Axis codes from here on mean the same axes, less this number, stretched from 0..1 to -1..1, as some kinds of pad report triggers.</summary>
    private const int StretchedAxes = 10;

    private readonly GPSettings settings = SettingsProvider.GetGPSettings(type);
    private readonly Func<GamepadAxis, float, float> transform = GamepadCodeTable.GetAxisTransform(type);
    private readonly KeyState[] buttons = new KeyState[Enum.GetValues<GamepadButton>().Length];
    private readonly float[] axes = new float[Enum.GetValues<GamepadAxis>().Length];

    private static Input Input => Stage.Current.Input;

    private int Pad => index == DeviceInput.Any ? Input.ActivePad : index;

    public KeyState GetButtonState(KeyAction action) => buttons[(int)GamepadCodeTable.ButtonOf(action)];

    public bool IsHeld(KeyAction action) => GetButtonState(action) is KeyState.Down or KeyState.Stay;

    public float GetAxis(AxisAction action) => axes[(int)GamepadCodeTable.AxisOf(action)];

    public void Tick()
    {
        for (int i = 0; i < axes.Length; i++) axes[i] = transform((GamepadAxis)i, ReadAxis(settings.AxisCodes[i]));
        AxesToButtons();
        for (int i = 0; i < buttons.Length; i++) ReadButton((GamepadButton)i);
    }

    public void Clear()
    {
        Array.Clear(buttons);
        Array.Clear(axes);
    }

    private float ReadAxis(int code) => code < StretchedAxes ? Input.Axis(Pad, code) : 2 * Input.Axis(Pad, code - StretchedAxes) - 1;

    private void AxesToButtons()
    {
        SetFromAxis(GamepadButton.LeftArrow, -axes[(int)GamepadAxis.CrossHor]);
        SetFromAxis(GamepadButton.RightArrow, axes[(int)GamepadAxis.CrossHor]);
        SetFromAxis(GamepadButton.DownArrow, -axes[(int)GamepadAxis.CrossVert]);
        SetFromAxis(GamepadButton.UpArrow, axes[(int)GamepadAxis.CrossVert]);
        SetFromAxis(GamepadButton.LeftTrgr, axes[(int)GamepadAxis.LeftTrgr]);
        SetFromAxis(GamepadButton.RightTrgr, axes[(int)GamepadAxis.RightTrgr]);
    }

    private void SetFromAxis(GamepadButton button, float value)
    {
        bool wasHeld = buttons[(int)button] is KeyState.Down or KeyState.Stay;
        buttons[(int)button] = value > 0
            ? wasHeld ? KeyState.Stay : KeyState.Down
            : wasHeld ? KeyState.Up : KeyState.None;
    }

    /// <summary>A button with a key code follows its key, one without follows its axis.</summary>
    private void ReadButton(GamepadButton button)
    {
        int code = settings.KeyCodes[(int)button];
        if (code == 0) return;
        var state = Read(KeyOf(code));
        if (index != 1)
            foreach (var key in GamepadCodeTable.KeysOf(button))
                if (state == KeyState.None) state = Read(key);
        buttons[(int)button] = state;
    }

    /// <summary>Codes of joystick buttons mean those of this player's pad.</summary>
    private KeyCode KeyOf(int code) => code < (int)KeyCode.JoystickButton0 ? (KeyCode)code : Input.PadButton(Pad, code - (int)KeyCode.JoystickButton0);

    private static KeyState Read(KeyCode key) =>
        Input.WentDown(key) ? KeyState.Down : Input.IsHeld(key) ? KeyState.Stay : Input.WentUp(key) ? KeyState.Up : KeyState.None;
}
