using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>Two solid colliders began to touch, seen from one of them.</summary>
/// <param name="Own">The collider of the one who is told.</param>
/// <param name="Normal">From the other to this one, of length 1.</param>
/// <param name="Speed">Of the other against this one at that point, before they push each other away.</param>
public readonly record struct Contact(Collider Own, Collider Other, Vector2 Point, Vector2 Normal, Vector2 Speed)
{
    internal Contact FromOtherSide() => new(Other, Own, Point, -Normal, -Speed);
}
