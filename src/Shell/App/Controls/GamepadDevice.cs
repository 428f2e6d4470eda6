using Kelthorn.Content;
using Kelthorn.Engine;

namespace Kelthorn.App;

/// <summary>Input devices of one player: a gamepad and, except for the second player, the keyboard.</summary>
/// <param name="type">Gamepad type, which determines the button and axis codes.</param>
/// <param name="index">0 for the first of two players, 1 for the second, or <see cref="DeviceInput.Any"/> for a single player.</param>
public sealed class GamepadDevice(GamepadType type, int index)
{
    /// <summary>
    /// Offset added to an axis code in the settings if the axis reports values from 0 to 1. These are rescaled to the range from -1 to 1.
    /// </summary>
    private const int StretchedAxisOffset = 10;

    private readonly GPSettings settings = SettingsProvider.GetGPSettings(type);
    private readonly Func<GamepadAxis, float, float> transform = GamepadCodeTable.GetAxisTransform(type);
    private readonly KeyState[] buttons = new KeyState[Enum.GetValues<GamepadButton>().Length];
    private readonly float[] axes = new float[Enum.GetValues<GamepadAxis>().Length];

    private static Input Input => Stage.Current.Input;

    private int PadIndex => index == DeviceInput.Any ? Input.ActivePad : index;

    public KeyState GetButtonState(KeyAction action) => buttons[(int)GamepadCodeTable.ButtonOf(action)];

    public bool IsHeld(KeyAction action) => GetButtonState(action) is KeyState.Down or KeyState.Stay;

    public float GetAxis(AxisAction action) => axes[(int)GamepadCodeTable.AxisOf(action)];

    public void Tick()
    {
        for (int i = 0; i < axes.Length; i++) axes[i] = transform((GamepadAxis)i, ReadAxis(settings.AxisCodes[i]));
        AxesToButtons();
        for (int i = 0; i < buttons.Length; i++) UpdateButton((GamepadButton)i);
    }

    public void Clear()
    {
        Array.Clear(buttons);
        Array.Clear(axes);
    }

    private float ReadAxis(int code) => code < StretchedAxisOffset ? Input.Axis(PadIndex, code) : 2 * Input.Axis(PadIndex, code - StretchedAxisOffset) - 1;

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
        bool isHeld = value > 0;
        buttons[(int)button] = (wasHeld, isHeld) switch
        {
            (false, false) => KeyState.None,
            (false, true) => KeyState.Down,
            (true, true) => KeyState.Stay,
            (true, false) => KeyState.Up,
        };
    }

    /// <summary>
    /// Updates a button from its key code and its keyboard equivalents. Buttons without a key code get their state from an axis instead.
    /// </summary>
    private void UpdateButton(GamepadButton button)
    {
        int code = settings.KeyCodes[(int)button];
        if (code == 0) return;

        var state = GetKeyState(KeyOf(code));
        if (index != 1)                                     // the second player has no keyboard
        {
            foreach (var key in GamepadCodeTable.KeysOf(button))
            {
                if (state == KeyState.None) state = GetKeyState(key);
            }
        }
        buttons[(int)button] = state;
    }

    /// <summary>Returns the key for a key code from the settings. Codes of gamepad buttons refer to this player's gamepad.</summary>
    private KeyCode KeyOf(int code) => code < (int)KeyCode.JoystickButton0 ? (KeyCode)code : Input.PadButton(PadIndex, code - (int)KeyCode.JoystickButton0);

    private static KeyState GetKeyState(KeyCode key)
    {
        if (Input.WentDown(key)) return KeyState.Down;
        if (Input.IsHeld(key)) return KeyState.Stay;
        return Input.WentUp(key) ? KeyState.Up : KeyState.None;
    }
}
