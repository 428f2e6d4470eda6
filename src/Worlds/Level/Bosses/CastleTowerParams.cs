using Kelthorn.Arrows;

namespace Kelthorn.Level;

/// <summary>The numbers of a castle's tower and its cannon.</summary>
/// <param name="StepLength">Units that it rolls in a step.</param>
/// <param name="MaxSteps">From one end of its way to the other.</param>
/// <param name="MaxJump">Steps at once.</param>
/// <param name="CannonHealth">That it can lose.</param>
/// <param name="ChargesNeeded">For a shot.</param>
/// <param name="BowLevel">How hard it shoots.</param>
/// <param name="Arrow">What it shoots.</param>
/// <param name="ArrowLevel">Of that.</param>
public sealed record CastleTowerParams(
    float StepLength = 0.4f, int MaxSteps = 5, int MaxJump = 2, float CannonHealth = 20, int ChargesNeeded = 3, int BowLevel = 3,
    ArrowheadType Arrow = ArrowheadType.Bomb, int ArrowLevel = 1);
