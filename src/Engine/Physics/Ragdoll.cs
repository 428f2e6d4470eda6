using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>
/// A ragdoll for a figure that is drawn from a set of points. It takes over from any pose, provides the positions of the points every
/// frame, and can be lifted by a hook. Its bones are bodies with colliders and joints. They are created for the first fall, and cost
/// nothing while the figure is animated.
/// </summary>
/// <param name="plan">The definitions of the bones.</param>
/// <param name="standing">All points of the figure when it stands upright and faces right.</param>
/// <param name="unit">Size of one unit of the points, in this object's local space.</param>
public sealed class Ragdoll(IReadOnlyList<RagdollBone> plan, Vector2[] standing, float unit) : Component
{
    /// <summary>
    /// Time, in seconds, in which the figure blends from its initial pose to the rigid bones. They can't match every pose, for example a
    /// body seen from the side.
    /// </summary>
    private const float Yielding = 0.2f;

    /// <summary>
    /// Friction of the joints between heavy bones, in newton metres. Without friction, the limbs flail. With much more, the figure stays
    /// stiffly upright.
    /// </summary>
    private const float Tone = 0.6f;

    /// <summary>Mass, in kilograms, from which a bone's joint has full friction. Lighter bones have less.</summary>
    private const float HeavyBoneMass = 5;

    private const float Drag = 0.002f, SpinDrag = 0.02f, DragOnHook = 0.08f, SpinDragOnHook = 0.15f;

    /// <summary>Differences between the initial pose and the rigid bones, for each point. They fade out at the start of the fall.</summary>
    private readonly Vector2[] lost = new Vector2[standing.Length];
    private Body[] bones = [];
    private SceneObject? root;
    private Body? hook;
    private Vector2? hookGoal;
    private double fallenAt;

    /// <summary>The layer of the bones' colliders.</summary>
    public int BoneLayer { get; init; }

    /// <summary>Index of the bone that the hook holds at its far end.</summary>
    public int HeldBone { get; init; }

    /// <summary>The bodies of the bones, in the order of their definitions. Empty before the first fall.</summary>
    public IReadOnlyList<Body> Bones => bones;

    public bool IsFallen => root is { ActiveSelf: true };

    public bool IsAsleep => IsFallen && Array.TrueForAll(bones, static bone => bone.IsAsleep);

    /// <summary>Position in the world at which the hook can hold the ragdoll.</summary>
    public Vector2 Grip => ToWorld(bones[HeldBone], standing[plan[HeldBone].To] - standing[plan[HeldBone].From]);

    /// <summary>
    /// Position of the hook in the world, or null to release the ragdoll. Start at <see cref="Grip"/> and move the hook gradually.
    /// </summary>
    public Vector2? Hook
    {
        get => hookGoal;
        set
        {
            if (!IsFallen) return;
            if (hookGoal is null != value is null) Hang(value is not null);
            hookGoal = value;
        }
    }

    /// <summary>Starts the ragdoll from the figure's current pose.</summary>
    /// <param name="points">The current positions of the figure's points.</param>
    public void Fall(ReadOnlySpan<Vector2> points)
    {
        if (root is null) Build();

        Span<float> turns = stackalloc float[plan.Count];
        for (int i = 0; i < plan.Count; i++)
        {
            var bone = plan[i];
            var place = points[bone.From];
            turns[i] = Angles.Of(points[bone.To] - place) - Angles.Of(standing[bone.To] - standing[bone.From]);
            if (bone.Parent >= 0)
            {
                place = PointOn(bone.Parent, bone.From);
                float middle = (bone.Min + bone.Max) / 2;
                float bent = middle + MathF.IEEERemainder(turns[i] - turns[bone.Parent] - middle, 360);

                // If the pose exceeds the limits, extend them. Otherwise the joint would snap back violently.
                var joint = bones[i].Get<Joint>()!;
                joint.Min = MathF.Min(bone.Min, bent);
                joint.Max = MathF.Max(bone.Max, bent);
            }
            bones[i].Transform.LocalPosition = new(place, 0);
            bones[i].Transform.LocalAngle = turns[i];
        }

        root!.SetActive(true);
        fallenAt = Stage.Clock.Now;

        Array.Clear(lost);
        Span<Vector2> stiff = stackalloc Vector2[points.Length];
        Read(stiff);
        for (int i = 0; i < lost.Length; i++) lost[i] = points[i] - stiff[i];
    }

    /// <summary>Writes the current positions of the figure's points to a span.</summary>
    public void Read(Span<Vector2> points)
    {
        float left = MathF.Max(0, 1 - (float)(Stage.Clock.Now - fallenAt) / Yielding);
        for (int i = 0; i < plan.Count; i++)
        {
            points[plan[i].From] = PointOn(i, plan[i].From);
            points[plan[i].To] = PointOn(i, plan[i].To);
        }

        for (int i = 0; i < points.Length; i++) points[i] += lost[i] * left * left;
    }

    /// <summary>Ends the fall, so that the figure can be animated again.</summary>
    public void End()
    {
        Hook = null;
        root?.SetActive(false);
    }

    protected internal override void OnFixedStep()
    {
        if (hookGoal is not { } goal) return;

        // Frames and fixed steps aren't synchronised. Moving the hook only part of the way in each step smooths out the difference.
        var at = hook!.Transform.Position;
        hook.Transform.Position = Vector3.Lerp(at, new(goal, at.Z), 0.4f);
    }

    private void Build()
    {
        root = new SceneObject("Bones", Transform);
        root.Transform.LocalScale = new(unit);
        root.SetActive(false);
        bones = new Body[plan.Count];
        for (int i = 0; i < bones.Length; i++) bones[i] = Build(plan[i]);
        hook = new SceneObject("Hook", root.Transform).Add(new Body { IsKinematic = true, Figure = this });
        hook.Object.Add(new Joint());
    }

    private Body Build(RagdollBone bone)
    {
        var piece = new SceneObject(bone.Name, root!.Transform) { Layer = BoneLayer };
        var end = standing[bone.To] - standing[bone.From];
        if (bone.IsRound) piece.Add(new CircleCollider { Offset = end, Radius = bone.Radius });
        else piece.Add(new CapsuleCollider { From = default, To = end, Radius = bone.Radius });
        var body = piece.Add(new Body { Mass = bone.Mass, Drag = Drag, SpinDrag = SpinDrag, Figure = this });
        if (bone.Parent >= 0)
            piece.Add(new Joint { Other = bones[bone.Parent], Friction = Tone * MathF.Min(1, bone.Mass / HeavyBoneMass) });
        return body;
    }

    /// <summary>Attaches the ragdoll to the hook or releases it.</summary>
    private void Hang(bool hangs)
    {
        if (hangs) hook!.Transform.Position = new(Grip, hook.Transform.Position.Z);
        hook!.Get<Joint>()!.Other = hangs ? bones[HeldBone] : null;
        foreach (var bone in bones) (bone.Drag, bone.SpinDrag) = hangs ? (DragOnHook, SpinDragOnHook) : (Drag, SpinDrag);
    }

    /// <summary>Returns the position of a point that moves rigidly with a bone.</summary>
    private Vector2 PointOn(int bone, int point)
    {
        var at = bones[bone].Transform;
        var offset = PlanePose.Rotate(standing[point] - standing[plan[bone].From], at.LocalAngle * Angles.ToRadians);
        return new Vector2(at.LocalPosition.X, at.LocalPosition.Y) + offset;
    }

    private static Vector2 ToWorld(Body bone, Vector2 point) => bone.Transform.World.Flat(point);
}
