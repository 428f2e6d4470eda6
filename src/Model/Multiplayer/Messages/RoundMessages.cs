using Kelthorn.Level;

namespace Kelthorn.Multiplayer;

// What the two games tell each other about the round. The master's game decides and sends; the other carries it out.

/// <param name="World">Where the battle takes place.</param>
/// <param name="InitDistance">The distance that was drawn, before it was moved a little.</param>
/// <param name="Distance">Between the platforms.</param>
/// <param name="Obstacle">Number of the layout of obstacles.</param>
/// <param name="StrengthRange">Among the layouts for players of this strength.</param>
public readonly record struct NetRoundData(World World, int InitDistance, float Distance, int Obstacle, int StrengthRange);

/// <param name="Wind">Its strength, 0 for none.</param>
public readonly record struct PlayTermsSyncData(float Wind, bool ToTheLeft);

/// <param name="Bonus">What is in the box.</param>
/// <param name="RouteNum">The way that it flies.</param>
public readonly record struct BonusControllerSync(BonusEffectType Bonus, int RouteNum, float Height);
