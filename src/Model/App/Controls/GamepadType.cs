namespace Kelthorn.App;

public enum GamepadType
{
    XBox = 0,
    DualShock = 1,
    Android = 2,
}
