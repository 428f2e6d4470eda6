using System.Numerics;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// An archer's joint positions and body outlines, used for drawing. Joint positions are in heads, relative to the ground below the archer.
/// x points ahead and y up.
/// </summary>
internal sealed class Body(SKPoint feet, float head, int face, in Joints j)
{
    public readonly SKPoint
        Hip = Heads(j.Hips), Waist = Heads(j.Waist), Chest = Heads(j.Chest), Neck = Heads(j.Neck), Skull = Heads(j.Head),
        BowShoulder = Heads(j.LShoulder), BowElbow = Heads(j.LElbow), BowHand = Heads(j.LHand),
        StringShoulder = Heads(j.RShoulder), StringElbow = Heads(j.RElbow), StringHand = Heads(j.RHand),
        FrontHip = Heads(j.LHip), FrontKnee = Heads(j.LKnee), FrontAnkle = Heads(j.LAnkle), FrontToe = Heads(j.LToe),
        BackHip = Heads(j.RHip), BackKnee = Heads(j.RKnee), BackAnkle = Heads(j.RAnkle), BackToe = Heads(j.RToe);

    public readonly float Tilt = j.HeadTilt, Gaze = j.Gaze, BowAngle = j.BowAngle, ArrowAngle = j.ArrowAngle;

    /// <summary>The point on the ground below the archer, in canvas units.</summary>
    public SKPoint Feet => feet;

    /// <summary>Height of the head without its tip, in canvas units.</summary>
    public float Head => head;

    /// <summary>1 if the archer faces right, -1 if left.</summary>
    public int Face => face;
    public SKPoint FrontFoot => FrontAnkle - P(0, 0.12f);
    public SKPoint BackFoot => BackAnkle - P(0, 0.12f);

    /// <summary>Converts a joint position from hundredths of a head to heads.</summary>
    public static SKPoint Heads(Vector2 v) => P(v.X / 100, v.Y / 100);

    /// <summary>Converts a position from heads to canvas units.</summary>
    public SKPoint At(SKPoint q) => feet + P(q.X * head * face, -q.Y * head);

    /// <summary>Returns the outline of a limb on the canvas. The joints and the width at each of them are in heads.</summary>
    public SKPath Limb(float[] widths, params SKPoint[] joints) => Shape.Limb([.. joints.Select(At)], [.. widths.Select(w => w * head)]);

    /// <summary>Returns the outlines of both legs and the torso.</summary>
    /// <param name="inset">
    /// How far the outlines lie inside the body's edge, in heads. Use this for cloth that leaves the edge visible.
    /// </param>
    public SKPath[] Trunk(float inset = 0) =>
    [
        Leg(BackHip, BackKnee, BackAnkle, BackToe, 2 * inset),
        Leg(FrontHip, FrontKnee, FrontAnkle, FrontToe, 2 * inset),
        Limb([0.37f - 2 * inset, 0.36f - 2 * inset, 0.48f - 2 * inset, 0.34f - 2 * inset], Hip, Waist, Chest, Neck),
    ];

    public SKPath BowArm(float inset = 0) => Arm(BowShoulder, BowElbow, BowHand, 2 * inset);
    public SKPath StringArm(float inset = 0) => Arm(StringShoulder, StringElbow, StringHand, 2 * inset);

    private SKPath Leg(SKPoint hip, SKPoint knee, SKPoint ankle, SKPoint toe, float less) =>
        Join(Limb([0.36f - less, 0.3f - less, 0.22f - less], hip, knee, ankle), Limb([0.22f - less, 0.24f - less], ankle, toe));

    private SKPath Arm(SKPoint shoulder, SKPoint elbow, SKPoint hand, float less) =>
        Join(Limb([0.28f - less, 0.25f - less, 0.2f - less], shoulder, elbow, hand), Disc(At(hand), (0.14f - less / 2) * head));
}
