namespace Kelthorn.Look;

/// <summary>The poses between which a move is played, and the force of the hit that causes it.</summary>
internal struct MoveSetting
{
    /// <summary>Pose at the start of the move.</summary>
    public Pose From;

    /// <summary>How fast each number of <see cref="From"/> was changing at the start of the move, per second.</summary>
    public Pose Speed;

    /// <summary>Stance to which the move returns.</summary>
    public Pose Stand;

    /// <summary>Pose for the current aim.</summary>
    public Pose Aim;

    /// <summary>Strength of the hit that causes the move. 1 is normal, and negative values come from behind.</summary>
    public float Force;
}
