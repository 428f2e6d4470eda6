namespace Kelthorn.App;

/// <summary>Actions controlled by gamepad buttons or keys.</summary>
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
