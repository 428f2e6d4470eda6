using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Kelthorn.Look;

/// <summary>Where the joints of a pose are. A ragdoll reads and writes the same points.</summary>
public struct Joints
{
    public Vector2 Hips, Waist, Chest, Neck, Head;
    public Vector2 LShoulder, LElbow, LHand, RShoulder, RElbow, RHand;
    public Vector2 LHip, LKnee, LAnkle, LToe, RHip, RKnee, RAnkle, RToe;
    public float HeadTilt, Gaze, BowAngle, ArrowAngle;        // degrees; gaze 0 = at the viewer, 90 = ahead

    [UnscopedRef] public Span<Vector2> Points => MemoryMarshal.CreateSpan(ref Hips, 19);
}
