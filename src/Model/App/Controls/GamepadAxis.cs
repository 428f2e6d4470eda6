namespace Kelthorn.App;

/// <summary>Cross, left stick, right stick, triggers; indexes the axis codes of <see cref="GPSettings"/>.</summary>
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
