using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Flies with an arrow. Once it has overtaken the camera the two stay together, while the view comes nearer; near the end of the place of play, or when it falls on him
/// from high above, the target takes over. An arrow that comes down before the middle of the view is only watched.
/// </summary>
internal sealed class ArrowFollowerCameraMode : CameraMode, IDebugLogger
{
    /// <summary>Seconds in which the view comes nearer.</summary>
    private const float ZoomTime = 4;

    /// <summary>Seconds in which the camera's lead melts to a third.</summary>
    private const float LeadTime = 5;

    /// <summary>The part of its speed that it loses in a second when the arrow has ended.</summary>
    private const float Braking = 4;

    private const float CaughtUp = 0.05f, RiseMargin = 0.4f, RisenAbove = 0.1f;

    private readonly ArrowController arrow;
    private readonly Side target;
    private readonly Vector2 arrowStart, impactPoint, targetPoint;
    private readonly CameraView start = CameraView.Now;
    private readonly float apex;
    private readonly bool isWatched;
    private Vector2 place, way, speed;
    private Vector2? lead;
    private float elapsed, furthest, rising;
    private bool hasRisen, hasCaughtUp, hasEnded, isHandedOver;

    public ArrowFollowerCameraMode(ArrowController arrow, Side target, Vector2 impactPoint, float apexHeight)
    {
        (this.arrow, Arrow, this.target, this.impactPoint) = (arrow, arrow.Transform, target, impactPoint);
        place = arrowStart = Arrow.Position.XY();
        apex = arrowStart.Y + apexHeight;
        targetPoint = TargetBody.Position + AboveFeet;
        isWatched = (impactPoint.X - start.Middle.X) * Toward(target) < 0;
    }

    public Transform Arrow { get; }

    public override bool UsesFixedUpdate => true;

    private ArcherBody TargetBody => RoundController.I.GetArcher(target, 0).Body;

    public override void Step(float dt)
    {
        elapsed = MathF.Min(elapsed + dt, ZoomTime);
        if (!Arrow.Object.IsDestroyed) place = Arrow.Position.XY();
        if (isWatched) Watch(dt);
        else Fly(dt);
    }

    /// <summary>Lower than the target it lies somewhere, and there is nothing more to follow.</summary>
    public override void OnArrowEnded(byte kind) => hasEnded |= place.Y < targetPoint.Y + 1;

    public override void Dispose() => this.LogDebug("ARROWFOLLOWER Dispose");

    private void Watch(float dt)
    {
        float length = MathF.Abs(arrowStart.X - impactPoint.X);
        furthest = MathF.Max(furthest, MathF.Abs(place.X - arrowStart.X));
        float progress = length > 0 && float.IsFinite(length) ? (furthest / length).Saturate() : 1;
        var now = Rig.Position;
        float x = Further(target, now.X, float.Lerp(start.Middle.X, impactPoint.X, progress)), y;
        if (apex <= start.Middle.Y) y = float.Lerp(start.Middle.Y, impactPoint.Y, progress);
        else
        {
            hasRisen |= place.Y >= start.Middle.Y - RiseMargin;
            if (hasRisen) rising = (rising + dt * Rig.BaseSize / start.Size).Saturate();
            y = float.Lerp(now.Y, place.Y, rising);
        }
        Rig.SetSizeAndPosition(KeepIn(place, new(x, y), start.Size), start.Size);
    }

    private void Fly(float dt)
    {
        isHandedOver |= !hasEnded && HasReachedEnd(target) && (target == Side.Right || place.Y > targetPoint.Y) || FallsOn(arrow, targetPoint);
        if (isHandedOver)
        {
            Behavior.ReceiveArrow(TargetBody, arrow);
            return;
        }
        var now = Rig.Position;
        if (hasEnded) speed *= 1 - (Braking * dt).Saturate();
        else Chase(now, dt);
        float length = way.Length(), size = float.Lerp(start.Size, Rig.BaseSize, elapsed / ZoomTime);
        var next = hasCaughtUp && !hasEnded ? place : length > 1e-5f ? now + way / length * speed : now;
        if (hasEnded) next.Y = MathF.Max(next.Y, MathF.Min(now.Y, place.Y));                  // after a steep fall it would sink into the ground
        Rig.SetSizeAndPosition(hasEnded ? next : KeepIn(place, next, size), size);
    }

    /// <summary>Where it wants to go in this step.</summary>
    private void Chase(Vector2 now, float dt)
    {
        way = place - now;
        hasCaughtUp |= way.Length() <= CaughtUp;
        if (!hasCaughtUp)
        {
            if ((place.X - now.X) * Toward(target) > 0 || place.Y > now.Y + RisenAbove) lead ??= now - place;
            lead *= 1 - (dt / LeadTime).Saturate();
            way = lead is { } ahead ? place + ahead - now : default;
        }
        speed = Vector2.Abs(way);
    }
}
