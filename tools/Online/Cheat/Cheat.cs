namespace Kelthorn.Tools.Online;

/// <summary>What a player with a changed game tries.</summary>
internal enum Cheat
{
    /// <summary>He tells of hits before he has shot.</summary>
    HitsWithoutShot,

    /// <summary>He tells of one hit again and again.</summary>
    TooManyHits,

    /// <summary>His arrows do as much as the best there are.</summary>
    TooStrongHits,

    /// <summary>He hits while the other one has his turn.</summary>
    HitsInTheOthersTurn,

    /// <summary>He gives himself health, or takes it from the other.</summary>
    Healing,

    /// <summary>The other one burns, freezes and so on, and he himself is rid of it.</summary>
    Effects,

    /// <summary>Whatever flies comes down on the other.</summary>
    Falls,

    /// <summary>He says that he has won.</summary>
    Victory,

    /// <summary>He doesn't play, but talks.</summary>
    Talk,

    /// <summary>He brings the best bow of all.</summary>
    ForgedGear,

    /// <summary>From when the turn passes to the other one he lets burning birds fall on him and knocks at his shield.</summary>
    Meddling,

    /// <summary>He lets his time run out, again and again.</summary>
    Skipping,
}
