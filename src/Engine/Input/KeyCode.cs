namespace Kelthorn.Engine;

/// <summary>
/// Keyboard keys. Letters are identified by their label, and all other keys by their physical position. The values are USB HID usage IDs.
/// Gamepad buttons start at <see cref="JoystickButton0"/>.
/// </summary>
public enum KeyCode
{
    None = 0,
    A = 4, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit1 = 30, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9, Digit0,
    Enter = 40, Escape = 41, Backspace = 42, Tab = 43, Space = 44, Minus = 45, Equals = 46, Backquote = 53,
    F1 = 58, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    Insert = 73, Home = 74, PageUp = 75, Delete = 76, End = 77, PageDown = 78,
    Right = 79, Left = 80, Down = 81, Up = 82,
    KeypadEnter = 88,
    LeftControl = 224, LeftShift = 225, LeftAlt = 226, LeftCommand = 227,
    RightControl = 228, RightShift = 229, RightAlt = 230, RightCommand = 231,

    /// <summary>First button on any gamepad. Add n for button n. For a specific gamepad, use <see cref="Input.PadButton"/>.</summary>
    JoystickButton0 = 330,
}
