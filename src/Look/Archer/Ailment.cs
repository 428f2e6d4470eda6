namespace Kelthorn.Look;

/// <summary>A visible condition of an archer or object, such as burning or frozen. Only archers can be healing or poisoned.</summary>
public enum Ailment
{
    Burning,
    Smoking,
    Healing,

    /// <summary>Encased in a block of ice.</summary>
    Frozen,

    /// <summary>Covered in frost and icicles, after the block of ice has burst.</summary>
    Frosted,
    Acid,
    Poisoned,

    /// <summary>Lightning that flashes on and off. On an archer, the bones show through during each flash.</summary>
    Electrified,

    /// <summary>Small sparks that jump across the body.</summary>
    Charged,
}
