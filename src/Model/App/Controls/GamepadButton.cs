namespace Kelthorn.App;

/// <summary>The buttons of a game pad by their place; indexes the key codes of <see cref="GPSettings"/>.</summary>
public enum GamepadButton
{
    LeftArrow = 0,
    RightArrow = 1,
    DownArrow = 2,
    UpArrow = 3,
    S1 = 4,
    S2 = 5,
    BtnLeft = 6,
    BtnRight = 7,
    BtnBottom = 8,
    BtnTop = 9,
    LeftShift = 10,
    RightShift = 11,
    LeftStick = 12,
    RightStick = 13,
    LeftTrgr = 14,
    RightTrgr = 15,
}
