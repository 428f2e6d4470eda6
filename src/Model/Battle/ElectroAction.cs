namespace Kelthorn.Battle;

/// <summary>Ways to interrupt an archer. Sent as numbers, so existing values must never change.</summary>
public enum ElectroAction : byte
{
    /// <summary>Interrupts the archer with an electric shock.</summary>
    Discharge = 0,

    /// <summary>Stops a bot at the end of the battle.</summary>
    Stop = 1,
}
