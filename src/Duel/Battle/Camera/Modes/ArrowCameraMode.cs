using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Shows one arrow on its way.</summary>
/// <param name="arrow">That has just been shot.</param>
/// <param name="target">The side that it flies to.</param>
internal abstract class ArrowCameraMode(ArrowController arrow, Side target) : CameraMode
{
    public Transform Arrow { get; } = arrow.Transform;

    public sealed override bool UsesFixedUpdate => true;

    protected CameraView Start { get; } = CameraView.Now;

    protected ArrowController Controller => arrow;

    protected Side Target => target;

    /// <summary>Of the arrow; when that has gone, where it was last seen.</summary>
    protected Vector2 Place { get; private set; } = arrow.Transform.Position.XY();

    /// <summary>An arrow that comes down before the middle of the view is only watched.</summary>
    /// <param name="arrow">That has just been shot.</param>
    /// <param name="target">The side that it flies to.</param>
    /// <param name="impactPoint">Where it will come down.</param>
    /// <param name="apexHeight">How far above its start it will rise.</param>
    public static ArrowCameraMode Create(ArrowController arrow, Side target, Vector2 impactPoint, float apexHeight) =>
        (impactPoint.X - CameraView.Now.Middle.X) * Toward(target) < 0 ? new ArrowWatcherCameraMode(arrow, target, impactPoint, apexHeight) : new ArrowFollowerCameraMode(arrow, target);

    public sealed override void Step(float dt)
    {
        if (!Arrow.Object.IsDestroyed) Place = Arrow.Position.XY();
        Move(dt);
    }

    protected abstract void Move(float dt);
}
