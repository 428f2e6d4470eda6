namespace Morvek.Common;

/// <summary>How the scale of an object changes when it is placed below a parent.</summary>
public enum ScaleAction
{
    ResetToOne = 0,

    /// <summary>Uses the object's world scale as its new local scale.</summary>
    KeepAsLocal = 1,

    /// <summary>Leaves the scale unchanged.</summary>
    KeepAsGlobal = 2,
}
