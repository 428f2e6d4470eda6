namespace Kelthorn.Battle;

/// <summary>The camera's view at the start of a battle.</summary>
public enum FightState
{
    /// <summary>The archers on both sides.</summary>
    Fighting = 0,

    /// <summary>The area that <see cref="DollShoterController"/> marks. No battle mode uses this at present.</summary>
    Shooter = 1,
}
