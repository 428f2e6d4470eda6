namespace Kelthorn.Look;

/// <summary>
/// Input for playing a move: the poses that it starts from, aims with and returns to, and the force of the hit that causes it.
/// </summary>
internal struct MoveParameters
{
    /// <summary>Pose at the start of the move.</summary>
    public Pose StartPose;

    /// <summary>How fast each number of <see cref="StartPose"/> was changing at the start of the move, per second.</summary>
    public Pose StartSpeed;

    /// <summary>Stance to which the move returns.</summary>
    public Pose Stance;

    /// <summary>Aiming pose for the current direction and pull.</summary>
    public Pose AimPose;

    /// <summary>Strength of the hit that causes the move. 1 is normal, and negative values are hits from behind.</summary>
    public float Force;
}
