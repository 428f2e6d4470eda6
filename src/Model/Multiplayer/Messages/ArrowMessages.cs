using Kelthorn.Arrows;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>Message sent when an arrow has hit something.</summary>
/// <param name="ID">ID of the arrow.</param>
/// <param name="HitInfo">Details of the hit.</param>
/// <param name="Pos">Position of the arrow.</param>
/// <param name="Rot">Rotation of the arrow, in degrees.</param>
public readonly record struct ArrowOnHitData(uint ID, HitInfo HitInfo, Pos3D Pos, Pos3D Rot);

/// <summary>Message sent when an arrow sticks in an object.</summary>
/// <param name="ID">ID of the arrow.</param>
/// <param name="Pos">Position of the arrow when it hit the object.</param>
/// <param name="Rot">Rotation of the arrow, in degrees.</param>
/// <param name="HitPoint">Point where the arrow entered the object.</param>
/// <param name="ReceiverID">ID of the object's damage receiver.</param>
/// <param name="ReceiverPos">Position of the damage receiver.</param>
public readonly record struct ArrowOnThrustInData(uint ID, Pos3D Pos, Pos3D Rot, Pos3D HitPoint, uint ReceiverID, Pos3D ReceiverPos);

/// <summary>Message sent when an arrow pierces a small obstacle, such as a fly, and carries it along.</summary>
/// <param name="ArrowID">ID of the arrow.</param>
/// <param name="ObstID">ID of the obstacle.</param>
/// <param name="ObstPos">Position of the obstacle after it has been attached to the arrow, in world space.</param>
public readonly record struct ArrowOnPenetrateData(uint ArrowID, uint ObstID, Pos2D ObstPos);
