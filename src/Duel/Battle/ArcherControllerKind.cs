namespace Kelthorn.Battle;

/// <summary>What controls an archer: the player's input, a bot or the opponent's client.</summary>
public enum ArcherControllerKind
{
    Input = 0,
    AI = 1,
    Remote = 2,
}
