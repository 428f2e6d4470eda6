using System.Numerics;

namespace Kelthorn.Level;

/// <summary>How a carrier has moved in the last step.</summary>
/// <param name="StartPosition">Where it was before.</param>
/// <param name="AngleDelta">Degrees.</param>
/// <param name="PositionDelta">Units.</param>
/// <param name="StepKind">What it is doing.</param>
public readonly record struct FrameMotion(Vector2 StartPosition, float AngleDelta, Vector2 PositionDelta, PivotStepType StepKind);
