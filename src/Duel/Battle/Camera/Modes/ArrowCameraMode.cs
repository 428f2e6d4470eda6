using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Base class for camera modes that show a single arrow in flight.</summary>
/// <param name="arrow">An arrow that has just been shot.</param>
/// <param name="target">The side that the arrow is flying towards.</param>
internal abstract class ArrowCameraMode(ArrowController arrow, Side target) : CameraMode
{
    public Transform Arrow { get; } = arrow.Transform;

    public sealed override bool UsesFixedUpdate => true;

    protected CameraView StartView { get; } = CameraView.Now;

    protected ArrowController Controller => arrow;

    protected Side Target => target;

    /// <summary>Position of the arrow, or its last known position if the arrow has been destroyed.</summary>
    protected Vector2 ArrowPosition { get; private set; } = arrow.Transform.Position.XY();

    /// <summary>
    /// Creates the camera mode for a shot. The camera follows a long shot, but only pans to the impact point of a short one.
    /// </summary>
    /// <param name="arrow">An arrow that has just been shot.</param>
    /// <param name="target">The side that the arrow is flying towards.</param>
    /// <param name="impactPoint">The predicted impact point.</param>
    /// <param name="apexHeight">Maximum height of the arrow above its launch position, in world units.</param>
    public static ArrowCameraMode Create(ArrowController arrow, Side target, Vector2 impactPoint, float apexHeight)
    {
        bool isShort = (impactPoint.X - CameraView.Now.Middle.X) * DirectionTo(target) < 0;
        return isShort ? new ArrowWatcherCameraMode(arrow, target, impactPoint, apexHeight) : new ArrowFollowerCameraMode(arrow, target);
    }

    public sealed override void Step(float dt)
    {
        if (!Arrow.Object.IsDestroyed) ArrowPosition = Arrow.Position.XY();
        Move(dt);
    }

    protected abstract void Move(float dt);
}
