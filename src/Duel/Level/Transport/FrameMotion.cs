using System.Numerics;

namespace Kelthorn.Level;

/// <summary>Movement of a transporter's carrier during the last fixed update.</summary>
/// <param name="StartPosition">Position before the update, in world units.</param>
/// <param name="AngleDelta">Change of the angle, in degrees.</param>
/// <param name="PositionDelta">Change of the position, in world units.</param>
/// <param name="StepKind">The step that the carrier is in: moving, rotating or resting.</param>
public readonly record struct FrameMotion(Vector2 StartPosition, float AngleDelta, Vector2 PositionDelta, PivotStepType StepKind);
