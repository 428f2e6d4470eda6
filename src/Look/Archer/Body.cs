using System.Numerics;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// An archer's joints in heads from the middle of his feet, y up, and the way from there to the canvas. Effects are cut round these.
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

    public SKPoint Feet => feet;
    public float Head => head;
    public int Face => face;
    public SKPoint FrontFoot => FrontAnkle - P(0, 0.12f);
    public SKPoint BackFoot => BackAnkle - P(0, 0.12f);

    public static SKPoint Heads(Vector2 v) => P(v.X / 100, v.Y / 100);

    public SKPoint At(SKPoint q) => feet + P(q.X * head * face, -q.Y * head);

    /// <summary>Widths in heads, joints as above.</summary>
    public SKPath Limb(float[] widths, params SKPoint[] joints) => Shape.Limb([.. joints.Select(At)], [.. widths.Select(w => w * head)]);

    public SKPath[] Trunk() =>
    [
        Leg(BackHip, BackKnee, BackAnkle, BackToe),
        Leg(FrontHip, FrontKnee, FrontAnkle, FrontToe),
        Limb([0.37f, 0.36f, 0.48f, 0.34f], Hip, Waist, Chest, Neck),
    ];

    public SKPath BowArm() => Arm(BowShoulder, BowElbow, BowHand);
    public SKPath StringArm() => Arm(StringShoulder, StringElbow, StringHand);

    private SKPath Leg(SKPoint hip, SKPoint knee, SKPoint ankle, SKPoint toe) =>
        Join(Limb([0.36f, 0.3f, 0.22f], hip, knee, ankle), Limb([0.22f, 0.24f], ankle, toe));
    private SKPath Arm(SKPoint shoulder, SKPoint elbow, SKPoint hand) =>
        Join(Limb([0.28f, 0.25f, 0.2f], shoulder, elbow, hand), Disc(At(hand), 0.14f * head));
}
