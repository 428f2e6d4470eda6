using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>
/// Behaviour of the laser arrow: releases a spark at the top of its flight. Where the spark hits, two beams strike from the sky.
/// </summary>
public sealed class LaserArrowhead(ArrowController arrow, float bowDamage, ArrowheadParams parameters) : Arrowhead(arrow)
{
    /// <summary>How long the arrow's discarded shell is shown falling, in seconds.</summary>
    private const float ShellTime = 1.4f;

    private readonly Laser laser = (Laser)parameters.Other;
    private readonly float damage = parameters.ArrowDamage;

    public override ArrowheadType Type => ArrowheadType.Laser;

    public override bool LeavesSplinters => false;

    private bool IsOpen => !StopsArrow;

    public override void OnStep(float seconds)
    {
        var velocity = Arrow.GetVelocity();
        if (!IsOpen && velocity.Y < 0) Open(velocity * MathUtils.TrajectoryTimeScale);
    }

    // Both beams can hit the same archer.
    public override float GetMaxDamage(float headFactor) => 2 * (RayController.GetArcherDamage(damage, bowDamage) * headFactor).Round();

    protected override float OnHit(HitInfo info, IDamageReceiver receiver)
    {
        if (!IsOpen) Open(default);
        if (info.Type == HitSurfaceType.Soft) return receiver.TakeHit(default, default, Arrow, null);

        if (receiver is PartDamageReceiver { Type: BodyPart.Head } head) head.Archer.Body.ReportHeadshot();
        SoundManager.PlaySound("LaserArrowHit", info.Point);
        RayController.Create(Arrow.Tip.Position.XY()).Setup(laser, damage, bowDamage, Random);
        return 0;
    }

    /// <summary>Drops the shell and leaves only the spark flying. Without a shaft, the arrow can no longer glance off.</summary>
    private void Open(Vector2 velocity)
    {
        StopsArrow = false;
        Arrow.Object.Get<ArrowView>()!.Pieces = Look.Arrow.SparkPiece;

        float heading = MathF.Atan2(Arrow.Flight.GetDirection().Y, Arrow.Flight.GetDirection().X).ToDegrees();
        TimedDrawing.Show(
            Arrow.Transform.Position, ShellTime,
            (paper, progress) => Impact.Shell(paper, (velocity * (progress * ShellTime)).ToCanvas(), ArrowView.HalfLength, heading, progress), order: 1);
    }
}
