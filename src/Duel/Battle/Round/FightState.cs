namespace Kelthorn.Battle;

/// <summary>Camera view at the start of a battle.</summary>
public enum FightState
{
    /// <summary>The archers on both sides.</summary>
    Fighting = 0,

    /// <summary>The area that <see cref="DollShoterController"/> marks. Currently not used by any battle mode.</summary>
    Shooter = 1,
}
