using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>One arrow flies, and several arrive: on its way it falls apart into plain ones.</summary>
public sealed class ClusterArrowhead(ArrowController arrow, float bowDamage, ArrowheadParams numbers) : Arrowhead(arrow)
{
    /// <summary>Radians between two of them.</summary>
    private const float Spread = 0.14f;

    /// <summary>The faster it is shot, the later it splits: seconds for each unit of its speed.</summary>
    private const float Delay = 0.05f / MathUtils.TrajectoryTimeScale;

    private readonly float damage = BaseDamage(numbers, bowDamage);
    private readonly int count = ((Cluster)numbers.Other).SubArrows;
    private float splitsAt = float.PositiveInfinity;
    private int flying;

    public override ArrowheadType Type => ArrowheadType.Cluster;

    public override bool LeavesSplinters => flying == 0;

    public override bool WillSplit => float.IsFinite(splitsAt);

    private static float ShotTime => ShotTimerController.I.FixedElapsed;

    public override void OnLaunch() => splitsAt = ShotTime + Arrow.GetLaunchSpeed() * Delay;

    public override void OnStep(float seconds)
    {
        if (ShotTime >= splitsAt && !ShotTimerController.I.KnowsArrowsEnd(splitsAt)) Split();
    }

    public override void OnFinished() => splitsAt = float.PositiveInfinity;

    public override float GetMaxDamage(float head) => count * (MathF.Round(damage) * head).Round();

    protected override float OnHit(HitInfo info, IDamageReceiver receiver)
    {
        SoundManager.PlaySound("ArrowHit", info.Point);
        return receiver.TakeHit(new Damage(damage), Push(info, DamageKind.Cluster), Arrow, null);
    }

    /// <summary>The middle one flies on as the whole arrow did, and the view goes with it.</summary>
    private void Split()
    {
        SoundManager.PlaySound("ClusterArrowDoubling", Arrow.Transform.Position);
        var way = Arrow.Flight.GetDirection();
        float angle = MathF.Atan2(way.Y, way.X);
        int middle = (count - 1) / 2;
        flying = count;
        ArrowController[] arrows = [.. Enumerable.Range(0, count).Select(i => Launch(angle + Spread * (i - middle)))];
        RoundCamera.I.Behavior.FollowArrows(arrows[middle], Arrow.Owner.OpponentSide);
        foreach (var one in arrows) MovingObjectsAgregator.I.AddArrow(one.Transform);
        Arrow.DestroyInFlight();
    }

    private ArrowController Launch(float angle)
    {
        var part = Templates.Create(ArrowTemplates.SubCluster)!;
        (part.Transform.Position, part.Transform.Rotation) = (Arrow.Transform.Position, Arrow.Transform.Rotation);
        var it = part.Add<ArrowController>();
        var level = ConfigProvider.GetCloudArrowConfig().GetArrowType(ArrowheadType.Empty)!.GetLevel(1)!;
        it.Setup(new BowParams { Damage = MathF.Round(damage) }, new(0, 0, default, new Empty(IsSubArrow: true)), level, Arrow.Owner);
        it.SetSweepFlies(Arrow.Flight.SweepsFlies);
        it.Launch(angle, Arrow.GetSpeed(), withSound: false, isUnderway: true);
        it.Finished += OnPartFinished;
        return it;
    }

    /// <summary>The last one decides what one sees then: a bird that it has hit, or the place where it lies.</summary>
    private void OnPartFinished(ArrowController part)
    {
        if (--flying > 0 || !RoundCamera.Exists || RoundCamera.I.Behavior is not { CurrentMode: MultiArrowCameraMode } camera) return;
        if (part.Arrowhead is DefaultArrowhead { HasHitBird: true }) camera.FollowTarget(part.Transform);
        else camera.StopIfUnlocked();
    }
}
