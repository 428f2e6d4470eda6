namespace Kelthorn.Look;

/// <summary>
/// Parameters for playing a move: the poses that the archer starts from, aims with and returns to, and the force of the hit that causes it.
/// </summary>
internal struct MoveParameters
{
    /// <summary>Pose at the start of the move.</summary>
    public Pose StartPose;

    /// <summary>Rate of change of each value in <see cref="StartPose"/> at the start of the move, per second.</summary>
    public Pose StartSpeed;

    /// <summary>Pose that the archer returns to after the move.</summary>
    public Pose Stance;

    /// <summary>Aiming pose for the current arrow direction and draw length.</summary>
    public Pose AimPose;

    /// <summary>Strength of the hit that causes the move. 1 is normal, and negative values are hits from behind.</summary>
    public float Force;
}
