using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;

namespace Kelthorn.Tests.Battle;

public sealed class ArcherBonesTest
{
    /// <summary>
    /// Size of an archer's head from bottom to top, without its tip, in joint units. Always 100, because a joint unit is a hundredth of
    /// this size.
    /// </summary>
    private const float HeadHeight = 100;

    private HeadlessStage stage = null!;

    [SetUp]
    public void SetUp()
    {
        stage = new HeadlessStage();
        new SceneObject("ground").Add(new BoxCollider { Size = new(100, 2), Offset = new(0, -1) });
    }

    [TearDown]
    public void TearDown() => stage.Dispose();

    /// <summary>Creates an archer's ragdoll and lets it fall from a pose.</summary>
    /// <param name="pose">The archer's pose at the start of the fall.</param>
    /// <param name="facing">Direction in which the archer faces: 1 for right, -1 for left.</param>
    private static Ragdoll CreateFalling(in Joints pose, int facing = 1)
    {
        var archer = new SceneObject("archer");
        if (facing < 0) archer.Transform.LocalRotation = Angles.Euler(new(0, 180, 0));
        var ragdoll = archer.Add(ArcherBones.CreateRagdoll(layer: 9));
        var joints = pose;
        ragdoll.Fall(joints.Points, joints.Points);
        return ragdoll;
    }

    private static Joints Pose(string move, int variant = 1, float time = 1) => Wispling.Still(move, Team.You, variant: variant, seconds: time).Motion.Joints;

    /// <summary>Returns the largest distance between corresponding joints of two poses, in joint units.</summary>
    private static float GetMaxDistance(Joints a, Joints b)
    {
        float gap = 0;
        for (int i = 0; i < a.Points.Length; i++) gap = MathF.Max(gap, Vector2.Distance(a.Points[i], b.Points[i]));
        return gap;
    }

    [Test]
    public void AFallenArcherComesToRestAndCanBeLifted()
    {
        var start = Pose("idle");
        var ragdoll = CreateFalling(start);
        Assert.That(GetMaxDistance(ragdoll.Joints(), start), Is.LessThan(1), "the fall begins in the archer's pose");

        ragdoll.Bone(ArcherBone.Chest).AddImpulse(new(-110, 40), ragdoll.Grip);
        Assert.That(stage.RunUntil(() => ragdoll.IsAsleep, timeout: 5));
        var lying = ragdoll.Joints();
        Assert.That(lying.Neck.Y, Is.LessThan(0.8f * HeadHeight));
        Assert.That(lying.Points.ToArray().Min(point => point.Y), Is.GreaterThan(0));

        var (from, to) = (ragdoll.Grip, new Vector2(0, 1.4f));
        for (float progress = 0; progress < 1; progress += 1 / 54f)
        {
            ragdoll.HookPosition = Vector2.Lerp(from, to, Ease.Smooth(progress));
            stage.Frame();
        }

        stage.Run(0.3);
        Assert.That(Vector2.Distance(ragdoll.Grip, to), Is.LessThan(0.1f));
        Assert.That(GetMaxDistance(ragdoll.Joints(), start), Is.LessThan(1.3f * HeadHeight), "the lifted archer hangs nearly upright");
        ragdoll.End();
        Assert.That(ragdoll.IsFallen, Is.False);
    }

    [Test]
    public void FallsToTheLeftAndRightAreSymmetrical()
    {
        var pose = Pose("aim");
        var right = CreateFalling(pose);
        right.Object.Position = new(20, 0, 0);
        var left = CreateFalling(pose, facing: -1);
        right.Bone(ArcherBone.Head).AddImpulse(new(-40, 10));
        left.Bone(ArcherBone.Head).AddImpulse(new(40, 10));
        for (int i = 0; i < 5; i++)
        {
            stage.Run(0.2);
            Assert.That(GetMaxDistance(left.Joints(), right.Joints()), Is.LessThan(2), $"after {i * 0.2 + 0.2} s");
        }
    }

    /// <summary>Lets archers fall during every animation, with impulses much stronger than any in the game.</summary>
    [Test]
    public void NoImpulseTearsTheRagdollApart()
    {
        var random = new Random(1);
        float Draw(float from, float to) => from + random.NextSingle() * (to - from);
        var moves = MoveBook.Game.Kinds.SelectMany(kind => MoveBook.Game[kind].Select((_, i) => Pose(kind, i + 1, Draw(0, 1)))).ToArray();
        float[] normalLengths = GetBoneLengths(Rig.Solve(new Pose { LReach = 1, RReach = 1, LFoot = 8, RFoot = -8 }));
        float maxLengthChange = 0, minHipHeight = 0;

        for (int blow = 0; blow < 1000; blow++)
        {
            var ragdoll = CreateFalling(moves[blow % moves.Length], facing: blow % 2 * 2 - 1);
            var push = new Vector2(Draw(-1, 1), Draw(-0.5f, 1)) * Draw(0, 3);
            if (blow % 3 == 0) foreach (var bone in ragdoll.Bones) bone.AddImpulse(push * 40);
            else ragdoll.Bones[random.Next(ragdoll.Bones.Count)].AddImpulse(push * 100);
            for (int i = 0; i < 4; i++)
            {
                stage.Run(0.25);
                var now = ragdoll.Joints();
                maxLengthChange = MathF.Max(maxLengthChange, GetBoneLengths(now).Zip(normalLengths, (a, b) => MathF.Abs(a - b)).Max());
                minHipHeight = MathF.Min(minHipHeight, now.Hips.Y);
            }
            ragdoll.Object.DestroyNow();
        }

        Assert.Multiple(() =>
        {
            Assert.That(maxLengthChange, Is.LessThan(8), "largest change in the length of a bone, in joint units");
            Assert.That(minHipHeight, Is.Zero, "no archer falls through the ground");
        });
    }

    private static float[] GetBoneLengths(Joints j) =>
    [
        .. from bone in new[]
        {
            (j.Hips, j.Waist), (j.Waist, j.Chest), (j.Chest, j.Neck), (j.Neck, j.Head),
            (j.Chest, j.LShoulder), (j.Chest, j.RShoulder), (j.Hips, j.LHip), (j.Hips, j.RHip),
            (j.LShoulder, j.LElbow), (j.LElbow, j.LHand), (j.RShoulder, j.RElbow), (j.RElbow, j.RHand),
            (j.LHip, j.LKnee), (j.LKnee, j.LAnkle), (j.LAnkle, j.LToe), (j.RHip, j.RKnee), (j.RKnee, j.RAnkle), (j.RAnkle, j.RToe),
        }
        select Vector2.Distance(bone.Item1, bone.Item2),
    ];
}
