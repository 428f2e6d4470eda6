/*
 * Lays out two rows of archers who are hit at staggered times, so that a single picture shows the
 * stages of falling and getting up side by side. AddRow builds a floor and one Victim per entry of
 * secondsSinceHit, and each row has its own kind of hit. A Victim joins a drawn figure and a
 * physical ragdoll: the figure follows the ragdoll's joints while it is fallen and moves by itself
 * otherwise.
 */
using System.Collections;
using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Gallery.Scenes;

/// <summary>
/// Gallery screenshot of archers at successive moments after a hit, from the fall until they stand up again. Time runs from right to left.
/// </summary>
internal static class FallScenes
{
    /// <summary>When the screenshot is taken, in seconds after the scene starts.</summary>
    private const float PictureTime = 6;

    /// <summary>Physics layer of the ragdolls' bones.</summary>
    private const int BoneLayer = 9;

    public static readonly IReadOnlyList<Entry> Entries = [new("ragdoll", BuildScene, PictureTime)];

    private static readonly PaperWorld world = PaperWorld.Castle;

    /// <summary>Time between the hit and the screenshot for each archer, in seconds, from left to right.</summary>
    private static readonly float[] secondsSinceHit = [4.3f, 3.7f, 2.5f, 0.5f, 0.25f, 0.05f];

    private static void BuildScene()
    {
        Stage.Current.Renderer.Background = world.Tone(1.3f);
        new SceneObject("camera").Add<Camera>();
        // Bones don't collide with each other, so neighbouring archers and the limbs of one body
        // can overlap, while the floor still stops them.
        Stage.Current.Physics.SetCollision(BoneLayer, BoneLayer, false);

        AddRow(0.4f, looksLeft: false, (ragdoll, middle) => ragdoll.Bone(ArcherBone.Chest).AddImpulse(new(-110, 40), middle));
        AddRow(-4.2f, looksLeft: true, (ragdoll, _) =>
        {
            // Scaling the impulse by mass gives every bone the same change in velocity, so the
            // whole body is thrown as one. The other row pushes only the chest.
            foreach (var bone in ragdoll.Bones) bone.AddImpulse(new Vector2(1.2f, 3.5f) * bone.Mass);
        });
    }

    private static void AddRow(float y, bool looksLeft, Action<Ragdoll, Vector2> hit)
    {
        var floor = new SceneObject("floor") { Position = new(0, y, 1) };
        // The offset of half the height puts the top of the box exactly at y, where the archers
        // stand. The drawing below uses the same height of 0.4.
        floor.Add(new BoxCollider { Size = new(40, 0.4f), Offset = new(0, -0.2f) });
        floor.Add(new Drawing(canvas =>
        {
            using var paper = new Paper(canvas, world);
            paper.Cut(world.Tone(7), world.Tone(1), new(0, -1), 4, Shape.Box(-1500, 0, 3000, 0.4f * Style.WorldUnit));
        }));

        for (int i = 0; i < secondsSinceHit.Length; i++)
        {
            // Six archers 2.9 apart stand from -7.2 to 7.3, roughly centred on the scene.
            var archer = new SceneObject("archer") { Position = new(i * 2.9f - 7.2f, y, 0) };
            if (looksLeft) archer.Transform.LocalRotation = Angles.Euler(new(0, 180, 0));
            archer.Add(ArcherBones.CreateRagdoll(BoneLayer));
            // Turns the time since the hit into a delay: the leftmost archer is hit at 6 - 4.3 =
            // 1.7 s, the rightmost at 5.95 s. The ragdoll is added first because the Victim looks
            // it up when it starts.
            archer.Add(new Victim(PictureTime - secondsSinceHit[i], hit, looksLeft ? Team.Rival : Team.You));
        }
    }

    /// <summary>An archer who is hit after a delay, and again each time they have stood up.</summary>
    private sealed class Victim(float delay, Action<Ragdoll, Vector2> strike, Team team) : Component
    {
        private readonly Wispling figure = new(team, face: 1);
        private Ragdoll ragdoll = null!;

        protected override void OnStarted()
        {
            ragdoll = Get<Ragdoll>()!;
            Object.Add(new Drawing(Draw));
            StartRoutine(FallAndRise());
        }

        protected override void OnFrame() => figure.Step(Time.Delta, 0, ragdoll.IsFallen ? ragdoll.Joints() : null);

        private void Draw(SKCanvas canvas)
        {
            using var paper = new Paper(canvas, world);
            figure.Draw(paper, default);
        }

        /// <summary>
        /// One round is 3 s on the ground, 0.9 s of lifting and 3 s of rising. At the time of the
        /// picture, the archer hit 4.3 s ago is thus 0.4 s into rising, the one at 3.7 s is being
        /// lifted, and the others are still down.
        /// </summary>
        private IEnumerator FallAndRise()
        {
            yield return Wait.Seconds(delay);
            while (true)
            {
                // The ragdoll starts from the figure's current pose, so the fall begins without a
                // jump. The strike comes after Fall, once physics has the body.
                var joints = figure.Motion.Joints;
                ragdoll.Fall(joints.Points, joints.Points);
                strike(ragdoll, ragdoll.Grip);
                yield return Wait.Seconds(3);

                yield return LiftUp();
                // The figure takes over the ragdoll's pose before the ragdoll ends, so "rise"
                // starts from where the body was lifted to.
                figure.Motion.TakeOver(ragdoll.Joints());
                ragdoll.End();
                figure.Motion.Play("rise");
                yield return Wait.Seconds(3);
            }
        }

        private IEnumerator LiftUp()
        {
            Vector2 from = ragdoll.Grip;
            Vector2 to = new(Transform.Position.X, Transform.Position.Y + 1.45f);
            // Advances by frame time, so the lift takes 0.9 s at any frame rate. Each pass moves
            // the hook towards a point 1.45 above the archer's base.
            for (float progress = 0; progress < 1; progress += Time.Delta / 0.9f)
            {
                ragdoll.HookPosition = Vector2.Lerp(from, to, Ease.Smooth(progress));
                yield return null;
            }
        }
    }
}
