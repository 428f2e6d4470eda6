namespace Kelthorn.Look;

/// <summary>
/// Visual status effect on an archer or object, such as fire or ice. Healing, poison and stars are only drawn on archers.
/// </summary>
public enum Ailment
{
    Burning,
    Smoking,
    Healing,

    /// <summary>Encased in a block of ice.</summary>
    Frozen,

    /// <summary>Covered in frost and icicles after the ice block has shattered.</summary>
    Frosted,
    Acid,
    Poisoned,

    /// <summary>Struck by flashing lightning. On an archer, the skeleton is visible during each flash.</summary>
    Electrified,

    /// <summary>Electrically charged, with small lightning bolts that jump across the body.</summary>
    Charged,

    /// <summary>Dazed by a hard blow, with stars that circle over the head.</summary>
    Dazed,
}
