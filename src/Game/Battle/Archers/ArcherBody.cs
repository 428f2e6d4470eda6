using System.Numerics;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>What one sees of an archer, and what can be hit.</summary>
public sealed class ArcherBody : Script
{
    public Archer Archer { get; private set; } = null!;

    /// <summary>Does nothing else and is alive: he can act.</summary>
    public bool IsReady => true;

    public Vector2 Position => Transform.Position.XY();

    /// <summary>1 to the right, -1 to the left.</summary>
    public float Facing => Archer.Side == Side.Left ? 1 : -1;

    public void Construct(Archer archer, ArcherControllerKind kind) => Archer = archer;
}
