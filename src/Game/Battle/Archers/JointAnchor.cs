using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;

namespace Kelthorn.Battle;

/// <summary>An object that goes along with a joint of an archer.</summary>
/// <param name="Transform">Below the archer's object.</param>
/// <param name="Place">Where it is, in hundredths of a head, and how it is turned, in degrees.</param>
public sealed record JointAnchor(Transform Transform, Func<Joints, (Vector2 At, float Angle)> Place)
{
    /// <summary>Of the joints, in the world.</summary>
    public const float Unit = Wispling.WorldHead / 100;

    /// <summary>At one joint, pointing to another.</summary>
    public static JointAnchor Between(Transform transform, Func<Joints, Vector2> from, Func<Joints, Vector2> to) => new(transform, joints =>
    {
        var at = from(joints);
        return (at, Rig.Angle(to(joints) - at));
    });

    public void Follow(in Joints joints)
    {
        var (at, angle) = Place(joints);
        Transform.LocalPosition = new(at * Unit, Transform.LocalPosition.Z);
        Transform.LocalAngle = angle;
    }
}
