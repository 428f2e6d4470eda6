namespace Kelthorn.App;

/// <summary>State of a key or button in the current frame.</summary>
public enum KeyState
{
    None = 0,

    /// <summary>The key was pressed this frame.</summary>
    Down = 1,

    /// <summary>The key has been held down since an earlier frame.</summary>
    Stay = 2,

    /// <summary>The key was released this frame.</summary>
    Up = 3,
}
