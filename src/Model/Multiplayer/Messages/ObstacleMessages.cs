using Kelthorn.Arrows;
using Kelthorn.Battle;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

// What the two games tell each other about obstacles, birds and shields.

/// <param name="ArrowID">0 for no arrow.</param>
/// <param name="Stuff">The effect that the hit leaves.</param>
/// <param name="EffectSubData">That effect's own record.</param>
public readonly record struct OnDmgDoneToObstacleData(uint ObstID, Damage Damage, DamageData Data, uint ArrowID, PostEffectStuff Stuff, byte[]? EffectSubData);

/// <param name="ArrowID">0 for no arrow.</param>
public readonly record struct OnTouchObstacleData(uint ObstID, uint ArrowID);

/// <summary>A word that only this kind of obstacle understands.</summary>
public readonly record struct MsgToObstData(uint ObstID, string MsgName, byte[]? Data);

/// <summary>How a fireball will burst.</summary>
/// <param name="StartAngle">Degrees; of the first piece.</param>
/// <param name="Damage">Share of the target's full health.</param>
/// <param name="Forces">How fast each piece flies off.</param>
public readonly record struct FireballData(float StartAngle, int Shards, float Damage, float[] Forces);

/// <param name="Side">Where it comes from.</param>
public readonly record struct LaunchBirdData(Side Side, float Speed, Pos2D Pos);

/// <param name="Pos">Where the bird was then.</param>
public readonly record struct OnDmgDoneToBirdData(OnDmgDoneToObstacleData Main, Pos2D Pos);

/// <param name="Side">Of the archer who holds the shield.</param>
public readonly record struct OnDmgDoneToShieldData(Side Side, Damage Damage, DamageData Data, uint ArrowID, PostEffectStuff Stuff, byte[]? EffectSubData);
