using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>Behaviour of the cluster arrow: splits into several plain arrows in flight.</summary>
public sealed class ClusterArrowhead(ArrowController arrow, float bowDamage, ArrowheadParams parameters) : Arrowhead(arrow)
{
    /// <summary>Angle between neighbouring arrows after the split, in radians.</summary>
    private const float SpreadAngle = 0.14f;

    /// <summary>Seconds until the split per unit of launch speed. Faster arrows split later.</summary>
    private const float DelayPerSpeed = 0.05f / MathUtils.TrajectoryTimeScale;

    private readonly float damage = BaseDamage(parameters, bowDamage);
    private readonly int count = ((Cluster)parameters.Other).SubArrows;
    private float splitTime = float.PositiveInfinity;

    /// <summary>Number of arrows created by the split that are still in flight.</summary>
    private int flyingCount;

    public override ArrowheadType Type => ArrowheadType.Cluster;

    public override bool LeavesSplinters => flyingCount == 0;

    public override bool WillSplit => float.IsFinite(splitTime);

    private static float ShotTime => ShotTimerController.I.FixedElapsed;

    public override void OnLaunch() => splitTime = ShotTime + Arrow.GetLaunchSpeed() * DelayPerSpeed;

    public override void OnStep(float seconds)
    {
        if (ShotTime >= splitTime && !ShotTimerController.I.IsArrowEndQueued(splitTime)) Split();
    }

    public override void OnFinished() => splitTime = float.PositiveInfinity;

    public override float GetMaxDamage(float headFactor) => count * (MathF.Round(damage) * headFactor).Round();

    protected override float OnHit(HitInfo info, IDamageReceiver receiver)
    {
        SoundManager.PlaySound("ArrowHit", info.Point);
        return receiver.TakeHit(new Damage(damage), CreateDamageData(info, DamageKind.Cluster), Arrow, null);
    }

    /// <summary>
    /// Replaces the arrow with several plain arrows. The centre arrow continues on the original path, and the camera follows it.
    /// </summary>
    private void Split()
    {
        SoundManager.PlaySound("ClusterArrowDoubling", Arrow.Transform.Position);
        var direction = Arrow.Flight.GetDirection();
        float angle = MathF.Atan2(direction.Y, direction.X);
        int centerIndex = (count - 1) / 2;

        flyingCount = count;
        ArrowController[] arrows = [.. Enumerable.Range(0, count).Select(i => Launch(angle + SpreadAngle * (i - centerIndex)))];

        RoundCamera.I.Behavior.FollowArrows(arrows[centerIndex], Arrow.Owner.OpponentSide);
        foreach (var subArrow in arrows) MovingObjectsAgregator.I.AddArrow(subArrow.Transform);
        Arrow.DestroyInFlight();
    }

    private ArrowController Launch(float angle)
    {
        var instance = Templates.Create(ArrowTemplates.SubCluster)!;
        (instance.Transform.Position, instance.Transform.Rotation) = (Arrow.Transform.Position, Arrow.Transform.Rotation);
        var subArrow = instance.Add<ArrowController>();
        var level = ConfigProvider.GetCloudArrowConfig().GetArrowType(ArrowheadType.Empty)!.GetLevel(1)!;

        subArrow.Setup(new BowParams { Damage = MathF.Round(damage) }, new(0, 0, default, new Empty(IsSubArrow: true)), level, Arrow.Owner);
        subArrow.SetSweepFlies(Arrow.Flight.SweepsFlies);
        subArrow.Launch(angle, Arrow.GetSpeed(), withSound: false, isUnderway: true);
        subArrow.Finished += OnSubArrowFinished;
        return subArrow;
    }

    /// <summary>
    /// Called when one of the split arrows stops flying. When the last one has stopped, the camera stops too, unless that arrow hit a bird.
    /// Then the camera follows the bird.
    /// </summary>
    private void OnSubArrowFinished(ArrowController subArrow)
    {
        if (--flyingCount > 0 || !RoundCamera.Exists) return;
        if (RoundCamera.I.Behavior is not { CurrentMode: MultiArrowCameraMode } camera) return;
        if (subArrow.Arrowhead is DefaultArrowhead { HasHitBird: true }) camera.FollowTarget(subArrow.Transform);
        else camera.StopIfUnlocked();
    }
}
