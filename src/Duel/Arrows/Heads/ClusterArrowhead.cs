using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>Splits into several plain arrows during its flight.</summary>
public sealed class ClusterArrowhead(ArrowController arrow, float bowDamage, ArrowheadParams numbers) : Arrowhead(arrow)
{
    /// <summary>Angle between neighbouring arrows after the split, in radians.</summary>
    private const float Spread = 0.14f;

    /// <summary>Seconds until the split per unit of launch speed. Faster arrows split later.</summary>
    private const float Delay = 0.05f / MathUtils.TrajectoryTimeScale;

    private readonly float damage = BaseDamage(numbers, bowDamage);
    private readonly int count = ((Cluster)numbers.Other).SubArrows;
    private float splitsAt = float.PositiveInfinity;

    /// <summary>Number of arrows from the split that are still in flight.</summary>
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

    /// <summary>
    /// Replaces the arrow with several plain ones. The middle one continues on the original path, and the camera follows it.
    /// </summary>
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

    /// <summary>
    /// Updates the camera when the last arrow has ended its flight. If that arrow hit a bird, the camera follows the bird's fall.
    /// </summary>
    private void OnPartFinished(ArrowController part)
    {
        if (--flying > 0 || !RoundCamera.Exists) return;
        if (RoundCamera.I.Behavior is not { CurrentMode: MultiArrowCameraMode } camera) return;
        if (part.Arrowhead is DefaultArrowhead { HasHitBird: true }) camera.FollowTarget(part.Transform);
        else camera.StopIfUnlocked();
    }
}
