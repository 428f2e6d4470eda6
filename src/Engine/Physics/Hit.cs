using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>The result of a raycast.</summary>
/// <param name="Collider">The collider that was hit, or null if there was none.</param>
/// <param name="Point">World position where the line enters the collider.</param>
/// <param name="Normal">Surface normal, a unit vector that points away from the collider.</param>
/// <param name="Distance">Distance from the start of the line to <paramref name="Point"/>.</param>
public readonly record struct Hit(Collider? Collider, Vector2 Point, Vector2 Normal, float Distance);
