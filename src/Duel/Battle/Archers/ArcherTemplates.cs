using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;

namespace Kelthorn.Battle;

/// <summary>
/// Templates for archers, including their hit boxes. An archer stands at the origin and faces right. To make the archer face left, rotate
/// the object by 180 degrees around the y axis.
/// </summary>
public static class ArcherTemplates
{
    public const string Folder = "Prefabs/Archers/";

    private const float Unit = JointAnchor.Unit;

    /// <summary>Height of the hips above the ground when an archer is lying down, in hundredths of a head height.</summary>
    private const float LyingHipHeight = 20;

    public static void Register()
    {
        foreach (var (name, isDoll) in new[] { ("Archer", false), ("ArcherDummy", true), ("DummyTraining", true) })
            Templates.Register(Folder + name, parent => new Builder(new SceneObject(name, parent)).Build(isDoll));
    }

    private sealed class Builder(SceneObject root)
    {
        private readonly List<JointAnchor> anchors = [];
        private readonly List<PartDamageReceiver> parts = [];

        public SceneObject Build(bool isDoll)
        {
            var head = AddParts();
            BodyDamageReceiver[] body =
            [
                AddHitBox(Limb("Trunk", static j => j.Hips, static j => j.Neck), GameLayers.ExplHitBox, Capsule(84, 30), new BodyDamageReceiver()),
                AddHitBox(
                    Anchor("Feet", static j => (new(j.Hips.X, 12), 0)), GameLayers.BottomHitBox,
                    new BoxCollider { Size = new Vector2(110, 24) * Unit }, new BodyDamageReceiver()),
            ];

            root.Add(ArcherBones.CreateRagdoll(GameLayers.Bones));
            var figure = root.Add(new ArcherFigure(anchors) { IsDoll = isDoll });
            root.Add(new BodyStuff
            {
                PartReceivers = parts,
                BodyReceivers = body,
                Head = head,
                Hips = Anchor("Hips", static j => (j.Hips, 0)),
                BowHand = Anchor("BowHand", static j => (j.LHand, j.BowAngle)),
                BowPoint = Anchor("BowPoint", static j => (Vector2.Lerp(j.Waist, j.Chest, 0.6f), 0)),
                HandArrowPlace = Anchor("HandArrowPlace", static j => (j.RHand + Rig.Dir(j.ArrowAngle) * Wispling.HandToArrow, j.ArrowAngle)),
                ShieldPoint = Anchor("ShieldPoint", static j => (j.LHand + Wispling.HandToShield, 0)),
                SpeechPoint = Anchor("SpeechPoint", static j => (j.Head + new Vector2(0, 100), 0)),
                GroundPoint = Anchor("Footing", static j => (new(j.Hips.X, MathF.Min(0, j.Hips.Y - LyingHipHeight)), 0)),
                Target = AddTarget(),
            });

            root.Add<ArcherRagdoll>();
            root.Add<ArcherBody>();
            figure.SetWispling(figure.Wispling);
            return root;
        }

        /// <summary>Adds a hit box for each body part, as thick as the part looks on screen. Returns the archer's head.</summary>
        private Transform AddParts()
        {
            var head = Anchor("Head", static j => (j.Head, j.HeadTilt));
            AddPart(BodyPart.Head, head, new CircleCollider { Radius = Rig.HeadRadius * Unit });

            AddLimb(BodyPart.Spine3, "Chest", static j => j.Chest, static j => j.Neck, Rig.ChestToNeck, 22);
            AddLimb(BodyPart.Spine2, "Ribs", static j => j.Waist, static j => j.Chest, Rig.WaistToChest, 20);
            AddLimb(BodyPart.Spine1, "Belly", static j => j.Hips, static j => j.Waist, Rig.HipsToWaist, 18);

            AddLimb(BodyPart.Hip, "LeftThigh", static j => j.LHip, static j => j.LKnee, Rig.Thigh, 16);
            AddLimb(BodyPart.Hip, "RightThigh", static j => j.RHip, static j => j.RKnee, Rig.Thigh, 16);
            AddLimb(BodyPart.Leg, "LeftShin", static j => j.LKnee, static j => j.LAnkle, Rig.Shin, 13);
            AddLimb(BodyPart.Leg, "RightShin", static j => j.RKnee, static j => j.RAnkle, Rig.Shin, 13);
            AddLimb(BodyPart.Leg, "LeftFoot", static j => j.LAnkle, static j => j.LToe, Rig.FootLength, 11);
            AddLimb(BodyPart.Leg, "RightFoot", static j => j.RAnkle, static j => j.RToe, Rig.FootLength, 11);

            AddLimb(BodyPart.Shoulder, "LeftUpperArm", static j => j.LShoulder, static j => j.LElbow, Rig.UpperArm, 13);
            AddLimb(BodyPart.Shoulder, "RightUpperArm", static j => j.RShoulder, static j => j.RElbow, Rig.UpperArm, 13);
            AddLimb(BodyPart.Forearm, "LeftForearm", static j => j.LElbow, static j => j.LHand, Rig.Forearm, 12);
            AddLimb(BodyPart.Forearm, "RightForearm", static j => j.RElbow, static j => j.RHand, Rig.Forearm, 12);
            return head;
        }

        private void AddLimb(BodyPart type, string name, Func<Joints, Vector2> from, Func<Joints, Vector2> to, float length, float radius) =>
            AddPart(type, Limb(name, from, to), Capsule(length, radius));

        private void AddPart(BodyPart type, Transform bone, Collider shape) =>
            parts.Add(AddHitBox(bone, GameLayers.HitBox, shape, new PartDamageReceiver { Type = type }));

        /// <summary>Adds a hit box as a child of a bone. Arrows that stick in the hit box are attached to the bone.</summary>
        private static T AddHitBox<T>(Transform bone, int layer, Collider shape, T receiver) where T : BodyDamageReceiver
        {
            var box = new SceneObject("HitBox", bone) { Layer = layer };
            box.Add(shape);
            return box.Add(receiver);
        }

        private Transform AddTarget()
        {
            var target = new SceneObject("Target", root.Transform) { Layer = GameLayers.AITarget };
            target.Add(new CircleCollider { Radius = 0.1f });
            return target.Transform;
        }

        private Transform Limb(string name, Func<Joints, Vector2> from, Func<Joints, Vector2> to)
        {
            anchors.Add(JointAnchor.Between(new SceneObject(name, root.Transform).Transform, from, to));
            return anchors[^1].Transform;
        }

        private Transform Anchor(string name, Func<Joints, (Vector2 At, float Angle)> getPose)
        {
            anchors.Add(new(new SceneObject(name, root.Transform).Transform, getPose));
            return anchors[^1].Transform;
        }

        private static CapsuleCollider Capsule(float length, float radius) => new() { Start = default, End = new(length * Unit, 0), Radius = radius * Unit };
    }
}
