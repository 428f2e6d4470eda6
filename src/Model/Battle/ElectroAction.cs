namespace Kelthorn.Battle;

/// <summary>What electricity orders an archer to do. Sent as a number: never change one.</summary>
public enum ElectroAction : byte
{
    Discharge = 0,
    Stop = 1,
}
