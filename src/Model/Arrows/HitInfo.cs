using Kelthorn.App;
using Morvek.Common;
using PolyType;

namespace Kelthorn.Arrows;

/// <summary>What an arrow has run into, and how.</summary>
/// <param name="Point">Where.</param>
/// <param name="Normal">Of the surface.</param>
/// <param name="Dir">The way of the arrow.</param>
/// <param name="Speed">Of the arrow.</param>
/// <param name="Layer">Collision layer of what was hit.</param>
/// <param name="Type">How it takes the tip.</param>
public readonly record struct HitInfo(Pos3D Point, Pos3D Normal, Pos2D Dir, float Speed, int Layer, HitSurfaceType Type)
{
    /// <summary>A part of an archer.</summary>
    [PropertyShape(Ignore = true)]
    public bool IsHitBox => Layer == GameLayers.HitBox || Layer == GameLayers.ExplHitBox;

    [PropertyShape(Ignore = true)]
    public bool IsBird => Layer == GameLayers.BirdAndRT;

    /// <summary>Ground and walls.</summary>
    [PropertyShape(Ignore = true)]
    public bool IsLevel => Layer == GameLayers.Geometry;

    [PropertyShape(Ignore = true)]
    public bool IsObst => Layer == GameLayers.Obstacle;
}
