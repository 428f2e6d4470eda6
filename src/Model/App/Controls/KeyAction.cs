namespace Kelthorn.App;

/// <summary>Actions that a gamepad button or a key can trigger.</summary>
public enum KeyAction
{
    Left = 0,
    Right = 1,
    Down = 2,
    Up = 3,
    Shot = 4,
    Submit = 5,
    Back = 6,

    /// <summary>Zooms the view in a battle.</summary>
    Extra = 7,
    Chat = 8,
    Pause = 9,
    Ability = 10,
}
