using Kelthorn.Arrows;

namespace Kelthorn.Level;

/// <summary>Parameters of a castle tower and its cannon.</summary>
/// <param name="StepLength">Distance that the tower rolls in one step, in world units.</param>
/// <param name="MaxSteps">Maximum distance of the tower from its start position, in steps.</param>
/// <param name="MaxJump">Maximum number of steps that the tower rolls in one turn.</param>
/// <param name="CannonHealth">Total damage that the cannon can survive.</param>
/// <param name="ChargesNeeded">Number of charges that the cannon needs before it can shoot. It gains one per turn.</param>
/// <param name="BowLevel">Bow level that determines the damage of the cannon's arrows, but not their speed.</param>
/// <param name="Arrow">Type of arrow that the cannon shoots.</param>
/// <param name="ArrowLevel">Level of the cannon's arrows.</param>
public sealed record CastleTowerParams(
    float StepLength = 0.4f, int MaxSteps = 5, int MaxJump = 2, float CannonHealth = 20, int ChargesNeeded = 3, int BowLevel = 3,
    ArrowheadType Arrow = ArrowheadType.Bomb, int ArrowLevel = 1);
