namespace Morvek.Common;

/// <summary>How an object's scale changes when it is placed under a parent.</summary>
public enum ScaleAction
{
    ResetToOne = 0,

    /// <summary>Sets the object's local scale to its current world scale.</summary>
    KeepAsLocal = 1,

    /// <summary>Leaves the object's local scale unchanged. Despite the name, its world scale depends on the parent.</summary>
    KeepAsGlobal = 2,
}
