namespace Morvek.Common;

/// <summary>How an object's scale changes when it is placed under a parent.</summary>
public enum ScaleAction
{
    ResetToOne = 0,

    /// <summary>Uses the object's world scale as its new local scale.</summary>
    KeepAsLocal = 1,

    /// <summary>Leaves the local scale unchanged.</summary>
    KeepAsGlobal = 2,
}
