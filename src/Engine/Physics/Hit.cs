using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>The result of a line cast.</summary>
/// <param name="Collider">The collider that was hit, or null if there was none.</param>
/// <param name="Point">Position in the world at which the line enters the collider.</param>
/// <param name="Normal">Surface normal, pointing away from the collider. Its length is 1.</param>
/// <param name="Distance">Distance from the start of the line to <paramref name="Point"/>.</param>
public readonly record struct Hit(Collider? Collider, Vector2 Point, Vector2 Normal, float Distance);
