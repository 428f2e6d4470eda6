using System.Numerics;

namespace Kelthorn.Level;

/// <summary>Movement of a <see cref="Transporter"/> and its obstacle during the most recent fixed step.</summary>
/// <param name="StartPosition">Position before the movement, in world units.</param>
/// <param name="AngleDelta">Change in angle, in degrees.</param>
/// <param name="PositionDelta">Change in position, in world units.</param>
/// <param name="StepKind">The obstacle's current activity on its route: moving, rotating or resting.</param>
public readonly record struct FrameMotion(Vector2 StartPosition, float AngleDelta, Vector2 PositionDelta, PivotStepType StepKind);
