using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>Maps game actions to gamepad buttons and axes. The mapping is the same for all gamepad types.</summary>
internal static class GamepadCodeTable
{
    public static GamepadButton ButtonOf(KeyAction action) => action switch
    {
        KeyAction.Left => GamepadButton.LeftArrow,
        KeyAction.Right => GamepadButton.RightArrow,
        KeyAction.Down => GamepadButton.DownArrow,
        KeyAction.Up => GamepadButton.UpArrow,
        KeyAction.Shot => GamepadButton.BtnLeft,
        KeyAction.Submit => GamepadButton.BtnBottom,
        KeyAction.Back => GamepadButton.BtnRight,
        KeyAction.Extra => GamepadButton.BtnTop,
        KeyAction.Chat => GamepadButton.LeftShift,
        KeyAction.Pause => GamepadButton.S2,
        KeyAction.Ability => GamepadButton.RightShift,
        _ => throw new UnsupportedValueException(action),
    };

    /// <summary>
    /// Returns the label printed on the player's gamepad for an action's button, such as "X". Only works for the four face buttons.
    /// </summary>
    public static string GetButtonLabel(KeyAction action)
    {
        var (number, defaultLabel) = ButtonOf(action) switch
        {
            GamepadButton.BtnBottom => (0, "A"),
            GamepadButton.BtnRight => (1, "B"),
            GamepadButton.BtnLeft => (2, "X"),
            GamepadButton.BtnTop => (3, "Y"),
            _ => throw new UnsupportedValueException(action),
        };
        return Stage.Current.Platform.GetPadButtonLabel(number) ?? defaultLabel;
    }

    public static GamepadAxis AxisOf(AxisAction action) => action switch
    {
        AxisAction.Pull => GamepadAxis.RightTrgr,
        AxisAction.AimX or AxisAction.Horizontal => GamepadAxis.LSX,
        AxisAction.AimY or AxisAction.Vertical => GamepadAxis.LSY,
        _ => throw new UnsupportedValueException(action),
    };

    /// <summary>Returns the keyboard equivalents of a gamepad button.</summary>
    public static ReadOnlySpan<KeyCode> KeysOf(GamepadButton button) => button switch
    {
        GamepadButton.LeftArrow => [KeyCode.Left],
        GamepadButton.RightArrow => [KeyCode.Right],
        GamepadButton.DownArrow => [KeyCode.Down],
        GamepadButton.UpArrow => [KeyCode.Up],
        GamepadButton.BtnLeft => [KeyCode.Space],
        GamepadButton.BtnBottom => [KeyCode.Enter, KeyCode.KeypadEnter],
        GamepadButton.BtnRight or GamepadButton.S2 => [KeyCode.Escape],
        GamepadButton.BtnTop => [KeyCode.E],
        GamepadButton.LeftShift => [KeyCode.T],
        _ => [],
    };

    /// <summary>Returns a function that normalises raw axis values. Up and right become positive, and triggers range from 0 to 1.</summary>
    public static Func<GamepadAxis, float, float> GetAxisTransform(GamepadType type) => type switch
    {
        GamepadType.XBox or GamepadType.DualShock => (axis, raw) => axis switch
        {
            GamepadAxis.CrossVert or GamepadAxis.LSY or GamepadAxis.RSY => -raw,
            GamepadAxis.LeftTrgr or GamepadAxis.RightTrgr => (raw + 1) / 2,
            _ => raw,
        },
        GamepadType.Android => (axis, raw) => axis is GamepadAxis.CrossVert or GamepadAxis.LSY or GamepadAxis.RSY ? -raw : raw,
        _ => throw new UnsupportedValueException(type),
    };
}
