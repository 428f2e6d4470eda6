using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>Where a line met a collider; without a collider it met none.</summary>
/// <param name="Normal">Away from the surface, of length 1.</param>
/// <param name="Distance">From the start of the line.</param>
public readonly record struct Hit(Collider? Collider, Vector2 Point, Vector2 Normal, float Distance);
