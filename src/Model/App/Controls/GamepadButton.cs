namespace Kelthorn.App;

/// <summary>The buttons of a gamepad, named by their position. The values are indexes into <see cref="GPSettings.KeyCodes"/>.</summary>
public enum GamepadButton
{
    LeftArrow = 0,
    RightArrow = 1,
    DownArrow = 2,
    UpArrow = 3,

    /// <summary>The Back or Select button.</summary>
    S1 = 4,

    /// <summary>The Start button.</summary>
    S2 = 5,

    BtnLeft = 6,
    BtnRight = 7,
    BtnBottom = 8,
    BtnTop = 9,

    /// <summary>The left shoulder button.</summary>
    LeftShift = 10,

    /// <summary>The right shoulder button.</summary>
    RightShift = 11,

    LeftStick = 12,
    RightStick = 13,
    LeftTrgr = 14,
    RightTrgr = 15,
}
