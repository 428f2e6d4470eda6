using Kelthorn.Arrows;

namespace Kelthorn.Level;

/// <summary>Parameters of a castle tower and its cannon.</summary>
/// <param name="StepLength">Length of a step, in world units.</param>
/// <param name="MaxSteps">Number of steps from the start position to the other end of the tower's range.</param>
/// <param name="MaxJump">Maximum number of steps in one turn.</param>
/// <param name="CannonHealth">Total damage that the cannon can survive.</param>
/// <param name="ChargesNeeded">Number of charges that the cannon needs to shoot.</param>
/// <param name="BowLevel">Bow level that determines the damage of the cannon's arrows, but not their speed.</param>
/// <param name="Arrow">Type of the cannon's arrows.</param>
/// <param name="ArrowLevel">Level of the cannon's arrows.</param>
public sealed record CastleTowerParams(
    float StepLength = 0.4f, int MaxSteps = 5, int MaxJump = 2, float CannonHealth = 20, int ChargesNeeded = 3, int BowLevel = 3,
    ArrowheadType Arrow = ArrowheadType.Bomb, int ArrowLevel = 1);
