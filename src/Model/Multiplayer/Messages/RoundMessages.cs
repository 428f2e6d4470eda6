using Kelthorn.Level;

namespace Kelthorn.Multiplayer;

/// <summary>Message that defines the level of a battle. Sent by the left player's client before the battle begins.</summary>
/// <param name="World">World in which the battle takes place.</param>
/// <param name="InitDistance">Distance between the archers before a small random change, in world units.</param>
/// <param name="Distance">Actual distance between the archers, in world units.</param>
/// <param name="Obstacle">Index of the obstacle layout.</param>
/// <param name="StrengthRange">Index of the players' strength range, which has its own obstacle layouts.</param>
public readonly record struct NetRoundData(World World, int InitDistance, float Distance, int Obstacle, int StrengthRange);

/// <summary>Message that sets the wind for a turn. Sent by the authoritative client.</summary>
/// <param name="Wind">Strength of the wind, from 0 (no wind) to <see cref="Battle.BattleConstants.MaxWind"/>.</param>
/// <param name="ToTheLeft">Whether the wind blows to the left.</param>
public readonly record struct PlayTermsSyncData(float Wind, bool ToTheLeft);

/// <summary>Message sent by the authoritative client when a bonus box appears.</summary>
/// <param name="Bonus">The bonus in the box.</param>
/// <param name="RouteNum">The side that the box comes from, as a <see cref="Battle.Side"/> value.</param>
/// <param name="Height">Height at which the box flies, in world units.</param>
public readonly record struct BonusControllerSync(BonusEffectType Bonus, int RouteNum, float Height);
