namespace Morvek.Common;

/// <summary>What becomes of an object's size when it is put below a parent.</summary>
public enum ScaleAction
{
    ResetToOne = 0,

    /// <summary>Its size in the world becomes its size below the parent.</summary>
    KeepAsLocal = 1,

    /// <summary>Left alone.</summary>
    KeepAsGlobal = 2,
}
