namespace Kelthorn.Battle;

/// <summary>Initial camera view in a battle.</summary>
public enum FightState
{
    /// <summary>Shows the archers on both sides.</summary>
    Fighting = 0,

    /// <summary>Shows the area marked by <see cref="DollShoterController"/>. Currently not used by any battle mode.</summary>
    Shooter = 1,
}
