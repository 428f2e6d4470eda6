namespace Kelthorn.App;

/// <summary>
/// The axes of a gamepad: D-pad, left stick, right stick and triggers. The values are indexes into <see cref="GPSettings.AxisCodes"/>.
/// </summary>
public enum GamepadAxis
{
    CrossHor = 0,
    CrossVert = 1,
    LSX = 2,
    LSY = 3,
    RSX = 4,
    RSY = 5,
    LeftTrgr = 6,
    RightTrgr = 7,
}
