using System.Numerics;
using Kelthorn.Arrows;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Follows an arrow and gradually zooms in. The view starts moving when the arrow overtakes it. It switches to the target when it reaches
/// the end of the play area, or when the arrow is about to drop onto the target from high above.
/// </summary>
internal sealed class ArrowFollowerCameraMode(ArrowController arrow, Side target) : ArrowCameraMode(arrow, target)
{
    /// <summary>Time to zoom in to the closest view, in seconds.</summary>
    private const float ZoomSeconds = 4;

    /// <summary>Time constant for catching up with the arrow, in seconds. Higher values make the view catch up more slowly.</summary>
    private const float LeadSeconds = 5;

    /// <summary>Camera damping after the arrow has stopped, per second. Higher values stop the camera sooner.</summary>
    private const float BrakingRate = 4;

    /// <summary>Distance from the arrow at or below which the view locks onto it, in world units.</summary>
    private const float CatchUpDistance = 0.05f;

    /// <summary>Height above the centre of the view at which a rising arrow starts to pull the view along, in world units.</summary>
    private const float OvertakingHeight = 0.1f;

    private readonly Vector2 targetPoint = RoundController.I.GetArcher(target, 0).Body.Position + ArcherViewOffset;

    /// <summary>
    /// Offset from the centre of the view to its destination. After the arrow has stopped, the view coasts on in this direction.
    /// </summary>
    private Vector2 goalOffset;

    /// <summary>Maximum distance that the view moves along each axis per fixed step, in world units.</summary>
    private Vector2 maxStep;

    /// <summary>
    /// Offset from the arrow to the view's destination, which shrinks over time. Null until the arrow has overtaken the view.
    /// </summary>
    private Vector2? lead;

    private float elapsed;
    private bool hasCaughtUp;
    private bool hasEnded;
    private bool isHandedOver;

    /// <summary>Lets the view coast to a stop, unless the arrow is still well above the target.</summary>
    public override void OnArrowEnded(byte kind) => hasEnded |= ArrowPosition.Y < targetPoint.Y + 1;

    protected override void Move(float dt)
    {
        elapsed = MathF.Min(elapsed + dt, ZoomSeconds);
        isHandedOver |= ShouldShowTarget();
        if (isHandedOver)
        {
            Behavior.ReceiveArrow(RoundController.I.GetArcher(Target, 0).Body, Controller);
            return;
        }

        var position = Rig.Position;
        if (hasEnded) maxStep *= 1 - (BrakingRate * dt).Saturate();
        else Chase(position, dt);

        float size = float.Lerp(StartView.Size, Rig.BaseSize, elapsed / ZoomSeconds);
        var next = GetNextPosition(position);
        if (!hasEnded) next = KeepVisible(ArrowPosition, next, size);
        Rig.SetSizeAndPosition(next, size);
    }

    private bool ShouldShowTarget()
    {
        bool isAtEnd = !hasEnded && HasReachedEnd(Target) && (Target == Side.Right || ArrowPosition.Y > targetPoint.Y);
        return isAtEnd || FallsOn(Controller, targetPoint);
    }

    /// <summary>Updates the direction and the maximum length of the next camera movement.</summary>
    private void Chase(Vector2 position, float dt)
    {
        goalOffset = ArrowPosition - position;
        hasCaughtUp |= goalOffset.Length() <= CatchUpDistance;
        if (!hasCaughtUp)
        {
            bool isOvertaken = (ArrowPosition.X - position.X) * DirectionTo(Target) > 0 || ArrowPosition.Y > position.Y + OvertakingHeight;
            if (isOvertaken) lead ??= position - ArrowPosition;
            lead *= 1 - (dt / LeadSeconds).Saturate();
            goalOffset = lead is { } offset ? ArrowPosition + offset - position : default;
        }
        maxStep = Vector2.Abs(goalOffset);
    }

    private Vector2 GetNextPosition(Vector2 position)
    {
        if (hasCaughtUp && !hasEnded) return ArrowPosition;

        float distance = goalOffset.Length();
        var next = distance > 1e-5f ? position + goalOffset / distance * maxStep : position;

        // After a steep fall, the view would otherwise sink into the ground.
        if (hasEnded) next.Y = MathF.Max(next.Y, MathF.Min(position.Y, ArrowPosition.Y));
        return next;
    }
}
