namespace Kelthorn.Battle;

/// <summary>When the input of a player at this machine counts, and what the stages of a turn mean to his archer.</summary>
public abstract class ArcherInputMode
{
    public abstract bool IsActive { get; }
}
