namespace Kelthorn.Arrows;

/// <summary>
/// Determines whether a dispel arrow can transfer a status effect to another archer. Sent as a number, so never change a value.
/// </summary>
public enum KeepType : byte
{
    /// <summary>The effect can't be transferred.</summary>
    Fixed = 0,

    /// <summary>
    /// Intended for effects that the opponent can steal, such as healing. Stealing isn't implemented, so these effects can't be
    /// transferred.
    /// </summary>
    Takable = 1,

    /// <summary>The effect can be transferred to the opponent.</summary>
    Givable = 2,
}
