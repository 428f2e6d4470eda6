using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;

namespace Kelthorn.Battle;

/// <summary>Attaches an object to one of an archer's joints.</summary>
/// <param name="transform">The object to attach. Must be a child of the archer's object.</param>
/// <param name="getPose">Returns the object's position, in hundredths of a head height, and its angle, in degrees.</param>
public sealed class JointAnchor(Transform transform, Func<Joints, (Vector2 At, float Angle)> getPose)
{
    /// <summary>A hundredth of a head height, in world units. This is the unit of <see cref="Joints"/>.</summary>
    public const float Unit = Wispling.WorldHeadHeight / 100;

    /// <summary>
    /// Smallest movement that is applied, in hundredths of a head height. Without this limit, an archer's breathing would move all hit
    /// boxes every frame.
    /// </summary>
    private const float MinMove = 0.25f;

    /// <summary>Smallest rotation that is applied, in degrees.</summary>
    private const float MinTurn = 0.25f;

    /// <summary>The most recently applied position. Starts at infinity, so that the first update is always applied.</summary>
    private Vector2 position = new(float.PositiveInfinity);
    private float angle;

    public Transform Transform => transform;

    /// <summary>Creates an anchor at one joint that points towards another.</summary>
    public static JointAnchor Between(Transform transform, Func<Joints, Vector2> from, Func<Joints, Vector2> to) => new(transform, joints =>
    {
        var start = from(joints);
        return (start, Rig.Angle(to(joints) - start));
    });

    public void Follow(in Joints joints)
    {
        var (nextPosition, nextAngle) = getPose(joints);
        bool isSamePosition = Vector2.DistanceSquared(nextPosition, position) < MinMove * MinMove;
        bool isSameAngle = MathF.Abs(nextAngle - angle) < MinTurn;
        if (isSamePosition && isSameAngle) return;

        (position, angle) = (nextPosition, nextAngle);
        transform.LocalPosition = new(position * Unit, transform.LocalPosition.Z);
        transform.LocalAngle = angle;
    }
}
