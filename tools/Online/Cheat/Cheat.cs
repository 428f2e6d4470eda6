namespace Kelthorn.Tools.Online;

/// <summary>Ways to cheat with a modified client.</summary>
internal enum Cheat
{
    /// <summary>Reports hits before shooting an arrow.</summary>
    HitsWithoutShot,

    /// <summary>Reports more and more hits after a single shot.</summary>
    TooManyHits,

    /// <summary>Reports hits as damaging as those of the strongest arrows, regardless of the arrow that was shot.</summary>
    TooStrongHits,

    /// <summary>Reports hits during the opponent's turn.</summary>
    HitsInTheOthersTurn,

    /// <summary>Restores the cheater's health or reduces the opponent's health, without reporting a hit.</summary>
    Healing,

    /// <summary>Sets the opponent on fire, and removes the cheater's own status effects or passes them on.</summary>
    Effects,

    /// <summary>Makes birds fall out of the sky and reports that they have hit the opponent.</summary>
    Falls,

    /// <summary>Reports that the cheater has won the duel.</summary>
    Victory,

    /// <summary>Stops game time during the cheater's turn, but keeps sending messages to appear connected.</summary>
    Talk,

    /// <summary>Claims to have a fully upgraded bow.</summary>
    ForgedGear,

    /// <summary>Hits the opponent's shield during the opponent's turn, and sets birds above the opponent on fire.</summary>
    Meddling,

    /// <summary>Ends each of the cheater's turns immediately, by reporting that the time is up.</summary>
    Skipping,
}
