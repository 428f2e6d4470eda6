using System.Numerics;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// An archer's joint positions and body outlines, used for drawing. Joint positions are in head heights, relative to the ground below the
/// archer. x points ahead and y up.
/// </summary>
internal sealed class Body(SKPoint feet, float head, int face, in Joints j)
{
    public readonly SKPoint
        Hip = ToHeads(j.Hips), Waist = ToHeads(j.Waist), Chest = ToHeads(j.Chest), Neck = ToHeads(j.Neck), HeadCenter = ToHeads(j.Head),
        BowShoulder = ToHeads(j.LShoulder), BowElbow = ToHeads(j.LElbow), BowHand = ToHeads(j.LHand),
        StringShoulder = ToHeads(j.RShoulder), StringElbow = ToHeads(j.RElbow), StringHand = ToHeads(j.RHand),
        FrontHip = ToHeads(j.LHip), FrontKnee = ToHeads(j.LKnee), FrontAnkle = ToHeads(j.LAnkle), FrontToe = ToHeads(j.LToe),
        BackHip = ToHeads(j.RHip), BackKnee = ToHeads(j.RKnee), BackAnkle = ToHeads(j.RAnkle), BackToe = ToHeads(j.RToe);

    public readonly float HeadTilt = j.HeadTilt, Gaze = j.Gaze, BowAngle = j.BowAngle, ArrowAngle = j.ArrowAngle;

    /// <summary>Point on the ground below the archer, in canvas units.</summary>
    public SKPoint Feet => feet;

    /// <summary>Height of the head without its tip, in canvas units.</summary>
    public float HeadHeight => head;

    /// <summary>1 if the archer faces right, -1 if left.</summary>
    public int Face => face;
    public SKPoint FrontFoot => FrontAnkle - P(0, 0.12f);
    public SKPoint BackFoot => BackAnkle - P(0, 0.12f);

    /// <summary>Converts a joint position from hundredths of a head height to head heights.</summary>
    public static SKPoint ToHeads(Vector2 v) => P(v.X / 100, v.Y / 100);

    /// <summary>Converts a joint position from head heights to canvas units.</summary>
    public SKPoint At(SKPoint q) => feet + P(q.X * head * face, -q.Y * head);

    /// <summary>
    /// Returns the outline of a limb, in canvas units. The joint positions and the width at each joint are in head heights.
    /// </summary>
    public SKPath Limb(float[] widths, params SKPoint[] joints) => Shape.Limb([.. joints.Select(At)], [.. widths.Select(w => w * head)]);

    /// <summary>Returns the outlines of both legs and the torso.</summary>
    /// <param name="inset">
    /// Distance by which to shrink the outlines on each side, in head heights. Use this for clothing that leaves the edge of the body
    /// visible.
    /// </param>
    public SKPath[] Trunk(float inset = 0) =>
    [
        Leg(BackHip, BackKnee, BackAnkle, BackToe, 2 * inset),
        Leg(FrontHip, FrontKnee, FrontAnkle, FrontToe, 2 * inset),
        Limb([0.37f - 2 * inset, 0.36f - 2 * inset, 0.48f - 2 * inset, 0.34f - 2 * inset], Hip, Waist, Chest, Neck),
    ];

    public SKPath BowArm(float inset = 0) => Arm(BowShoulder, BowElbow, BowHand, 2 * inset);
    public SKPath StringArm(float inset = 0) => Arm(StringShoulder, StringElbow, StringHand, 2 * inset);

    private SKPath Leg(SKPoint hip, SKPoint knee, SKPoint ankle, SKPoint toe, float reduction) =>
        Join(Limb([0.36f - reduction, 0.3f - reduction, 0.22f - reduction], hip, knee, ankle), Limb([0.22f - reduction, 0.24f - reduction], ankle, toe));

    private SKPath Arm(SKPoint shoulder, SKPoint elbow, SKPoint hand, float reduction) =>
        Join(Limb([0.28f - reduction, 0.25f - reduction, 0.2f - reduction], shoulder, elbow, hand), Disc(At(hand), (0.14f - reduction / 2) * head));
}
