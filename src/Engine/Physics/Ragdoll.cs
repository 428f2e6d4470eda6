using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>
/// Ragdoll physics for a figure that is drawn from a set of points. The ragdoll can start from any pose, and a hook can lift it. Its bones
/// are bodies with colliders and joints, which are created on the first fall and disabled while the figure is animated.
/// </summary>
/// <param name="boneDefinitions">The bones, with each parent before its children.</param>
/// <param name="standingPoints">Positions of all the figure's points when it stands upright and faces right.</param>
/// <param name="scale">Factor that converts the units of the points to this object's local units.</param>
public sealed class Ragdoll(IReadOnlyList<RagdollBone> boneDefinitions, Vector2[] standingPoints, float scale) : Component
{
    /// <summary>
    /// Duration of the blend from the initial pose to the rigid bones, in seconds. Rigid bones can't match every pose, such as a body seen
    /// from the side.
    /// </summary>
    private const float PoseBlendTime = 0.2f;

    /// <summary>
    /// Friction of the joints between heavy bones, in newton metres. Without friction, the limbs flail. With much more, the figure stays
    /// stiffly upright.
    /// </summary>
    private const float JointFriction = 0.6f;

    /// <summary>Minimum bone mass for full joint friction, in kilograms. Lighter bones have proportionally less friction.</summary>
    private const float HeavyBoneMass = 5;

    private const float Drag = 0.002f, SpinDrag = 0.02f, DragOnHook = 0.08f, SpinDragOnHook = 0.15f;

    /// <summary>Offset of each point from its position on the rigid bones when the fall starts. The offsets then fade out.</summary>
    private readonly Vector2[] initialOffsets = new Vector2[standingPoints.Length];
    private Body[] bones = [];
    private SceneObject? root;
    private Body? hook;
    private Vector2? hookTarget;
    private double fallStartTime;

    /// <summary>Object layer of the bones, which determines what they collide with.</summary>
    public int BoneLayer { get; init; }

    /// <summary>Index of the bone that the hook holds. The hook attaches to the bone's far end.</summary>
    public int HeldBone { get; init; }

    /// <summary>Physics bodies of the bones, in the order of the bone definitions. Empty before the first fall.</summary>
    public IReadOnlyList<Body> Bones => bones;

    public bool IsFallen => root is { ActiveSelf: true };

    public bool IsAsleep => IsFallen && Array.TrueForAll(bones, static bone => bone.IsAsleep);

    /// <summary>World position where the hook attaches to the ragdoll. Only available after the first fall.</summary>
    public Vector2 Grip => ToWorld(bones[HeldBone], standingPoints[boneDefinitions[HeldBone].To] - standingPoints[boneDefinitions[HeldBone].From]);

    /// <summary>
    /// World position of the hook that lifts the ragdoll, or null to release the ragdoll. Start at <see cref="Grip"/> and move the hook
    /// gradually. Setting it has no effect unless the ragdoll is active.
    /// </summary>
    public Vector2? HookPosition
    {
        get => hookTarget;
        set
        {
            if (!IsFallen) return;
            if (hookTarget is null != value is null) SetHooked(value is not null);
            hookTarget = value;
        }
    }

    /// <summary>Starts the ragdoll from a pose.</summary>
    /// <param name="points">The positions of the figure's points from which the bones start to fall.</param>
    /// <param name="drawnPoints">The positions at which the points are currently drawn. The drawing blends from them to the bones.</param>
    public void Fall(ReadOnlySpan<Vector2> points, ReadOnlySpan<Vector2> drawnPoints)
    {
        if (root is null) Build();

        Span<float> boneAngles = stackalloc float[boneDefinitions.Count];
        for (int i = 0; i < boneDefinitions.Count; i++)
        {
            var bone = boneDefinitions[i];
            var position = points[bone.From];
            boneAngles[i] = Angles.Of(points[bone.To] - position) - Angles.Of(standingPoints[bone.To] - standingPoints[bone.From]);
            if (bone.Parent >= 0)
            {
                position = GetPointOnBone(bone.Parent, bone.From);
                float centre = (bone.MinAngle + bone.MaxAngle) / 2;
                float currentAngle = centre + MathF.IEEERemainder(boneAngles[i] - boneAngles[bone.Parent] - centre, 360);

                // If the pose exceeds the limits, extend them. Otherwise the joint would snap back violently.
                var joint = bones[i].Get<Joint>()!;
                joint.MinAngle = MathF.Min(bone.MinAngle, currentAngle);
                joint.MaxAngle = MathF.Max(bone.MaxAngle, currentAngle);
            }
            bones[i].Transform.LocalPosition = new(position, 0);
            bones[i].Transform.LocalAngle = boneAngles[i];
        }

        root!.SetActive(true);
        fallStartTime = Stage.Clock.Now;

        Array.Clear(initialOffsets);
        Span<Vector2> rigidPoints = stackalloc Vector2[points.Length];
        GetPoints(rigidPoints);
        for (int i = 0; i < initialOffsets.Length; i++) initialOffsets[i] = drawnPoints[i] - rigidPoints[i];
    }

    /// <summary>Writes the current positions of the figure's points to a span, in the same units as for <see cref="Fall"/>.</summary>
    public void GetPoints(Span<Vector2> points)
    {
        float remaining = MathF.Max(0, 1 - (float)(Stage.Clock.Now - fallStartTime) / PoseBlendTime);
        for (int i = 0; i < boneDefinitions.Count; i++)
        {
            points[boneDefinitions[i].From] = GetPointOnBone(i, boneDefinitions[i].From);
            points[boneDefinitions[i].To] = GetPointOnBone(i, boneDefinitions[i].To);
        }

        for (int i = 0; i < points.Length; i++) points[i] += initialOffsets[i] * remaining * remaining;
    }

    /// <summary>Deactivates the ragdoll, so that the figure can be animated again.</summary>
    public void End()
    {
        HookPosition = null;
        root?.SetActive(false);
    }

    protected internal override void OnFixedStep()
    {
        if (hookTarget is not { } target) return;

        // Frames and fixed steps aren't synchronised. Moving the hook only part of the way in each step smooths out the difference.
        var at = hook!.Transform.Position;
        hook.Transform.Position = Vector3.Lerp(at, new(target, at.Z), 0.4f);
    }

    private void Build()
    {
        root = new SceneObject("Bones", Transform);
        root.Transform.LocalScale = new(scale);
        root.SetActive(false);
        bones = new Body[boneDefinitions.Count];
        for (int i = 0; i < bones.Length; i++) bones[i] = Build(boneDefinitions[i]);
        hook = new SceneObject("Hook", root.Transform).Add(new Body { IsKinematic = true, Ragdoll = this });
        hook.Object.Add(new Joint());
    }

    private Body Build(RagdollBone bone)
    {
        var boneObject = new SceneObject(bone.Name, root!.Transform) { Layer = BoneLayer };
        var end = standingPoints[bone.To] - standingPoints[bone.From];
        if (bone.IsRound) boneObject.Add(new CircleCollider { Offset = end, Radius = bone.Radius });
        else boneObject.Add(new CapsuleCollider { Start = default, End = end, Radius = bone.Radius });
        var body = boneObject.Add(new Body { Mass = bone.Mass, Drag = Drag, SpinDrag = SpinDrag, Ragdoll = this });
        if (bone.Parent >= 0)
            boneObject.Add(new Joint { ConnectedBody = bones[bone.Parent], Friction = JointFriction * MathF.Min(1, bone.Mass / HeavyBoneMass) });
        return body;
    }

    /// <summary>Attaches the ragdoll to the hook or releases it.</summary>
    private void SetHooked(bool isHooked)
    {
        if (isHooked) hook!.Transform.Position = new(Grip, hook.Transform.Position.Z);
        hook!.Get<Joint>()!.ConnectedBody = isHooked ? bones[HeldBone] : null;
        foreach (var bone in bones) (bone.Drag, bone.SpinDrag) = isHooked ? (DragOnHook, SpinDragOnHook) : (Drag, SpinDrag);
    }

    /// <summary>
    /// Returns the current position of a figure point that is rigidly attached to a bone, in the same units as for <see cref="Fall"/>.
    /// </summary>
    private Vector2 GetPointOnBone(int bone, int point)
    {
        var boneTransform = bones[bone].Transform;
        var offset = PlanePose.Rotate(standingPoints[point] - standingPoints[boneDefinitions[bone].From], boneTransform.LocalAngle * Angles.ToRadians);
        return new Vector2(boneTransform.LocalPosition.X, boneTransform.LocalPosition.Y) + offset;
    }

    private static Vector2 ToWorld(Body bone, Vector2 point) => bone.Transform.WorldMatrix.TransformToPlane(point);
}
