using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>A new contact between two solid colliders, as seen from one of them.</summary>
/// <param name="Own">The collider of the component that receives this contact.</param>
/// <param name="Other">The collider that <paramref name="Own"/> has touched.</param>
/// <param name="Point">Contact point in world space.</param>
/// <param name="Normal">Contact normal, a unit vector that points from <paramref name="Other"/> to <paramref name="Own"/>.</param>
/// <param name="RelativeVelocity">
/// Velocity of <paramref name="Other"/> relative to <paramref name="Own"/> at the contact point, just before the collision.
/// </param>
public readonly record struct Contact(Collider Own, Collider Other, Vector2 Point, Vector2 Normal, Vector2 RelativeVelocity)
{
    internal Contact FromOtherSide() => new(Other, Own, Point, -Normal, -RelativeVelocity);
}
