using Kelthorn.Arrows;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

// What the two games tell each other about arrows in flight. Rotations are angles in degrees.

public readonly record struct ArrowOnHitData(uint ID, HitInfo HitInfo, Pos3D Pos, Pos3D Rot);

public readonly record struct ArrowOnThrustInData(uint ID, Pos3D Pos, Pos3D Rot, Pos3D HitPoint, uint ReceiverID, Pos3D ReceiverPos);

public readonly record struct ArrowOnPenetrateData(uint ArrowID, uint ObstID, Pos2D ObstPos);
