using Kelthorn.Arrows;
using Kelthorn.Battle;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>Message sent when an obstacle takes damage.</summary>
/// <param name="ObstID">ID of the obstacle.</param>
/// <param name="Damage">The amount of damage.</param>
/// <param name="Data">Position, force and source of the hit.</param>
/// <param name="ArrowID">ID of the arrow, or 0 if the damage had another cause.</param>
/// <param name="Stuff">The status effect that the hit causes, if any.</param>
/// <param name="EffectSubData">Serialized data for this kind of effect, or null if it needs none.</param>
public readonly record struct OnDmgDoneToObstacleData(uint ObstID, Damage Damage, DamageData Data, uint ArrowID, PostEffectStuff Stuff, byte[]? EffectSubData);

/// <summary>Message sent when an arrow touches an obstacle that reacts without taking damage, such as a bonus.</summary>
public readonly record struct OnTouchObstacleData(uint ObstID, uint ArrowID);

/// <summary>Message from an obstacle to its counterpart on the opponent's client. The meaning depends on the kind of obstacle.</summary>
public readonly record struct MsgToObstData(uint ObstID, string MsgName, byte[]? Data);

/// <summary>
/// Random values that determine how a fireball bursts. Shared between the clients so that both players see the same burst.
/// </summary>
/// <param name="StartAngle">Launch direction of the first shard, in degrees anticlockwise from the right.</param>
/// <param name="Shards">Number of shards.</param>
/// <param name="Damage">Damage of each shard, as a fraction of the full health of whatever it hits.</param>
/// <param name="Forces">Launch speed of each shard, in the same unit as the speed of an arrow.</param>
public readonly record struct FireballData(float StartAngle, int Shards, float Damage, float[] Forces);

/// <summary>Message sent when a bird appears.</summary>
/// <param name="Side">Side that the bird comes from.</param>
/// <param name="Speed">Speed of the bird, in thousandths of a world unit per fixed step.</param>
/// <param name="Pos">Start position of the bird.</param>
public readonly record struct LaunchBirdData(Side Side, float Speed, Pos2D Pos);

/// <summary>Message sent when a bird is hit.</summary>
/// <param name="Main">Details of the hit. The obstacle ID is the bird's ID.</param>
/// <param name="Pos">Position of the bird when it was hit.</param>
public readonly record struct OnDmgDoneToBirdData(OnDmgDoneToObstacleData Main, Pos2D Pos);

/// <summary>Message sent when an archer's shield is hit.</summary>
/// <param name="Side">Side of the archer.</param>
/// <param name="Damage">The amount of damage.</param>
/// <param name="Data">Position, force and source of the hit.</param>
/// <param name="ArrowID">ID of the arrow, or 0 if the damage had another cause.</param>
/// <param name="Stuff">The status effect that the hit causes, if any.</param>
/// <param name="EffectSubData">Serialized data for this kind of effect, or null if it needs none.</param>
public readonly record struct OnDmgDoneToShieldData(Side Side, Damage Damage, DamageData Data, uint ArrowID, PostEffectStuff Stuff, byte[]? EffectSubData);
