using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Kelthorn.Look;

/// <summary>
/// An archer's joint positions, from a pose or a ragdoll. Measured from the ground below the archer, in hundredths of a head height; x
/// points ahead and y up. L is the side of the bow arm, and R is the side of the string arm.
/// </summary>
public struct Joints
{
    private const int PointCount = 19;

    public Vector2 Hips, Waist, Chest, Neck, Head;
    public Vector2 LShoulder, LElbow, LHand, RShoulder, RElbow, RHand;
    public Vector2 LHip, LKnee, LAnkle, LToe, RHip, RKnee, RAnkle, RToe;

    /// <summary>Tilt of the head, in degrees: 0 is upright, and positive values lean back.</summary>
    public float HeadTilt;

    /// <summary>Direction in which the head faces, in degrees: 0 is towards the viewer and 90 is straight ahead.</summary>
    public float Gaze;

    /// <summary>Directions of the bow and the arrow, in degrees: 0 is straight ahead and 90 is up.</summary>
    public float BowAngle, ArrowAngle;

    /// <summary>All joint positions, in the order of the fields. Changing an element changes the field.</summary>
    [UnscopedRef] public Span<Vector2> Points => MemoryMarshal.CreateSpan(ref Hips, PointCount);
}
