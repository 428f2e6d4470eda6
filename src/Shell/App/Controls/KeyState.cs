namespace Kelthorn.App;

public enum KeyState
{
    None = 0,

    /// <summary>Went down in this frame.</summary>
    Down = 1,

    Stay = 2,

    /// <summary>Went up in this frame.</summary>
    Up = 3,
}
