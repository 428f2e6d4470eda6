using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Follows a group of arrows along the calculated trajectory of one of them, even after that arrow has hit something.</summary>
internal sealed class MultiArrowCameraMode(ArrowController arrow, Side target) : CameraMode
{
    /// <summary>
    /// Camera damping after the arrows have dropped to the target's height, per second. Higher values stop the camera sooner.
    /// </summary>
    private const float BrakingRate = 4;

    private readonly ArrowFlight flight = arrow.Flight;

    /// <summary>Offset from the calculated arrow position to the centre of the view.</summary>
    private readonly Vector2 lead = Rig.Position - arrow.Flight.LaunchPosition;
    private readonly ArcherBody targetBody = RoundController.I.GetArcher(target, 0).Body;
    private float elapsed;

    /// <summary>Maximum distance that the view moves along each axis per fixed step, in world units.</summary>
    private Vector2 maxStep;

    public Transform Arrow { get; } = arrow.Transform;

    public override bool UsesFixedUpdate => true;

    public override void Step(float dt)
    {
        elapsed += dt;
        if (HasReachedEnd(target) || FallsOn(arrow, targetBody.Position + ArcherViewOffset))
        {
            Behavior.ReceiveArrow(targetBody, arrow);
            return;
        }

        var position = Rig.Position;
        var arrowPosition = flight.GetPositionAt(elapsed);
        var offset = arrowPosition + lead - position;
        var next = position + offset;
        if (arrowPosition.Y > targetBody.Position.Y) maxStep = Vector2.Abs(offset);
        else
        {
            maxStep *= 1 - (BrakingRate * dt).Saturate();
            next = offset.Length() > 1e-5f ? position + Vector2.Normalize(offset) * maxStep : position;
        }

        next.X = Further(target, position.X, next.X);
        if (arrow.IsAlive()) next = KeepVisible(arrowPosition, next, Rig.Size);
        Rig.SetPosition(next.X, next.Y);
    }

    public override void Dispose()
    {
        if (MovingObjectsAgregator.Exists) MovingObjectsAgregator.I.Clear();
    }
}
