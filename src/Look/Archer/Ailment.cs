namespace Kelthorn.Look;

/// <summary>What an arrow or a world can do to an archer. Healing and swamp poison only befall archers, the others things too.</summary>
public enum Ailment
{
    Burning,
    Smoking,
    Healing,

    /// <summary>A block of ice.</summary>
    Frozen,

    /// <summary>What stays when the block has burst.</summary>
    Frosted,
    Acid,
    Poisoned,

    /// <summary>Flashes again and again, and shows his bones.</summary>
    Electrified,

    /// <summary>Little sparks run over him.</summary>
    Charged,
}
