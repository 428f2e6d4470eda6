namespace Kelthorn.Engine;

/// <summary>Defines a ragdoll bone, which connects two points of a figure.</summary>
/// <param name="Name">Name of the bone's scene object.</param>
/// <param name="Parent">Index of the parent bone, or -1 for the first bone. Parents must come before their children.</param>
/// <param name="From">Index of the point where the bone is attached to its parent.</param>
/// <param name="To">Index of the point at the bone's far end.</param>
/// <param name="Radius">Radius of the bone's collider, in the units of the figure's points.</param>
/// <param name="Mass">Mass in kilograms.</param>
/// <param name="MinAngle">
/// Minimum rotation relative to the parent, in degrees from the upright pose. Positive values are anticlockwise if the figure faces right.
/// </param>
/// <param name="MaxAngle">
/// Maximum rotation relative to the parent, in degrees from the upright pose. Positive values are anticlockwise if the figure faces right.
/// </param>
/// <param name="IsRound">Whether the collider is a circle around the far end, as for a head, instead of a capsule along the bone.</param>
public sealed record RagdollBone(
    string Name, int Parent, int From, int To,
    float Radius, float Mass,
    float MinAngle = 0, float MaxAngle = 0,
    bool IsRound = false);
