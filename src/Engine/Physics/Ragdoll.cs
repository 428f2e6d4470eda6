using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>
/// Lets a figure fall that is drawn by points. It takes over from any pose, gives the points back every frame, can be lifted by a hook, and leaves the
/// figure to its animation again. Its bones are bodies with colliders and joints; they exist from the first fall on and cost nothing between two.
/// </summary>
/// <param name="plan">Its bones.</param>
/// <param name="standing">All points of the figure as it stands straight, looking to the right.</param>
/// <param name="unit">How long the unit of the points is on this object.</param>
public sealed class Ragdoll(IReadOnlyList<RagdollBone> plan, Vector2[] standing, float unit) : Component
{
    /// <summary>Seconds in which the last of the pose is gone that stiff bones can't take, such as a body seen from the side.</summary>
    private const float Yielding = 0.2f;

    /// <summary>Torque that it takes to bend a joint between heavy bones. Without it limbs flail, with much more they stand up stiff.</summary>
    private const float Tone = 0.6f;

    private const float Drag = 0.002f, SpinDrag = 0.02f, DragOnHook = 0.08f, SpinDragOnHook = 0.15f;

    private readonly Vector2[] lost = new Vector2[standing.Length];
    private Body[] bones = [];
    private SceneObject? root;
    private Body? hook;
    private Vector2? hookGoal;
    private double fallenAt;

    /// <summary>The layer of its bones.</summary>
    public int BoneLayer { get; init; }

    /// <summary>The bone that the hook holds, at its far end.</summary>
    public int HeldBone { get; init; }

    /// <summary>In the order of the plan, to be pushed. There are none before the first fall.</summary>
    public IReadOnlyList<Body> Bones => bones;

    public bool IsFallen => root is { ActiveSelf: true };

    public bool IsAsleep => IsFallen && Array.TrueForAll(bones, static bone => bone.IsAsleep);

    /// <summary>Where in the world it can be held.</summary>
    public Vector2 Grip => ToWorld(bones[HeldBone], standing[plan[HeldBone].To] - standing[plan[HeldBone].From]);

    /// <summary>Holds it there in the world. Begin at <see cref="Grip"/> and lead it on; none lets go.</summary>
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

    /// <param name="points">Where the points of the figure are now.</param>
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
                float middle = (bone.Min + bone.Max) / 2, bent = middle + MathF.IEEERemainder(turns[i] - turns[bone.Parent] - middle, 360);
                var joint = bones[i].Get<Joint>()!;
                (joint.Min, joint.Max) = (MathF.Min(bone.Min, bent), MathF.Max(bone.Max, bent));       // a pose beyond the limits must not burst open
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

    /// <summary>Where the points of the figure are now.</summary>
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

    /// <summary>The figure is animated again.</summary>
    public void End()
    {
        Hook = null;
        root?.SetActive(false);
    }

    protected internal override void OnFixedStep()
    {
        if (hookGoal is not { } goal) return;
        // Frames and steps don't keep time with each other: a part of the way each time makes it smooth.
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
        if (bone.Parent >= 0) piece.Add(new Joint { Other = bones[bone.Parent], Friction = Tone * MathF.Min(1, bone.Mass / 5) });
        return body;
    }

    private void Hang(bool hangs)
    {
        if (hangs) hook!.Transform.Position = new(Grip, hook.Transform.Position.Z);
        hook!.Get<Joint>()!.Other = hangs ? bones[HeldBone] : null;
        foreach (var bone in bones) (bone.Drag, bone.SpinDrag) = hangs ? (DragOnHook, SpinDragOnHook) : (Drag, SpinDrag);
    }

    /// <summary>A point of the figure as it moves with a bone.</summary>
    private Vector2 PointOn(int bone, int point)
    {
        var at = bones[bone].Transform;
        return new Vector2(at.LocalPosition.X, at.LocalPosition.Y) + PlanePose.Rotate(standing[point] - standing[plan[bone].From], at.LocalAngle * Angles.ToRadians);
    }

    private static Vector2 ToWorld(Body bone, Vector2 point) => bone.Transform.World.Flat(point);
}
