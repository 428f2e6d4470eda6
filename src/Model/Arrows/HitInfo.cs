using Kelthorn.App;
using Morvek.Common;
using PolyType;

namespace Kelthorn.Arrows;

/// <summary>Describes an arrow's impact on an object.</summary>
/// <param name="Point">Impact point, in world space.</param>
/// <param name="Normal">Surface normal at the impact point.</param>
/// <param name="Dir">Direction in which the arrow was flying, as a unit vector.</param>
/// <param name="Speed">Speed of the arrow on impact, in the same unit as its launch speed.</param>
/// <param name="Layer">Collision layer of the object that was hit.</param>
/// <param name="Type">How the surface affects the arrow.</param>
public readonly record struct HitInfo(Pos3D Point, Pos3D Normal, Pos2D Dir, float Speed, int Layer, HitSurfaceType Type)
{
    /// <summary>Whether the arrow has hit an archer's body.</summary>
    [PropertyShape(Ignore = true)]
    public bool IsHitBox => Layer == GameLayers.HitBox || Layer == GameLayers.ExplHitBox;

    [PropertyShape(Ignore = true)]
    public bool IsBird => Layer == GameLayers.BirdAndRT;

    /// <summary>Whether the arrow has hit the ground or a wall.</summary>
    [PropertyShape(Ignore = true)]
    public bool IsLevel => Layer == GameLayers.Geometry;

    [PropertyShape(Ignore = true)]
    public bool IsObst => Layer == GameLayers.Obstacle;
}
