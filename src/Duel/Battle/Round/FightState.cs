namespace Kelthorn.Battle;

/// <summary>What the camera frames at the start.</summary>
public enum FightState
{
    /// <summary>Both sides of a duel.</summary>
    Fighting = 0,

    /// <summary>The place of the doll shooter.</summary>
    Shooter = 1,
}
