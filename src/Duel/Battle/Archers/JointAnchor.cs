using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;

namespace Kelthorn.Battle;

/// <summary>An object that goes along with a joint of an archer.</summary>
/// <param name="transform">Below the archer's object.</param>
/// <param name="place">Where it is, in hundredths of a head, and how it is turned, in degrees.</param>
public sealed class JointAnchor(Transform transform, Func<Joints, (Vector2 At, float Angle)> place)
{
    /// <summary>Of the joints, in the world.</summary>
    public const float Unit = Wispling.WorldHead / 100;

    /// <summary>What nobody sees: an archer who only breathes need not move all his hit boxes in every frame.</summary>
    private const float MinMove = 0.25f, MinTurn = 0.25f;

    private Vector2 at = new(float.PositiveInfinity);
    private float angle;

    public Transform Transform => transform;

    /// <summary>At one joint, pointing to another.</summary>
    public static JointAnchor Between(Transform transform, Func<Joints, Vector2> from, Func<Joints, Vector2> to) => new(transform, joints =>
    {
        var start = from(joints);
        return (start, Rig.Angle(to(joints) - start));
    });

    public void Follow(in Joints joints)
    {
        var (nextAt, nextAngle) = place(joints);
        if (Vector2.DistanceSquared(nextAt, at) < MinMove * MinMove && MathF.Abs(nextAngle - angle) < MinTurn) return;
        (at, angle) = (nextAt, nextAngle);
        transform.LocalPosition = new(at * Unit, transform.LocalPosition.Z);
        transform.LocalAngle = angle;
    }
}
