namespace Kelthorn.Battle;

/// <summary>Source of an archer's actions: the player's input, a bot or the opponent's client.</summary>
public enum ArcherControllerKind
{
    Input = 0,
    AI = 1,
    Remote = 2,
}
