namespace Kelthorn.Look;

/// <summary>The poses a move leads from and to, and what makes one playing differ from the next.</summary>
internal struct MoveSetting
{
    public Pose From, Speed, Stand, Aim;
    public float Force;                                        // of the blow, 1 as written; below 0 it comes from behind
}
