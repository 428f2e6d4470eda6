namespace Kelthorn.Battle;

/// <summary>Who moves an archer.</summary>
public enum ArcherControllerKind
{
    Input = 0,
    AI = 1,
    Remote = 2,
}
