using Kelthorn.App;
using Morvek.Common;
using PolyType;

namespace Kelthorn.Arrows;

/// <summary>Describes what an arrow has hit, and how.</summary>
/// <param name="Point">World position of the hit.</param>
/// <param name="Normal">Normal of the surface that was hit.</param>
/// <param name="Dir">Direction in which the arrow was flying.</param>
/// <param name="Speed">Speed of the arrow.</param>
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
