using System.Numerics;
using Kelthorn.Arrows;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Flies with an arrow. Once it has overtaken the camera the two stay together, while the view comes nearer; near the end of the place of play, or when it falls on him
/// from high above, the target takes over.
/// </summary>
internal sealed class ArrowFollowerCameraMode(ArrowController arrow, Side target) : ArrowCameraMode(arrow, target)
{
    /// <summary>Seconds in which the view comes nearer.</summary>
    private const float ZoomTime = 4;

    /// <summary>Seconds in which the camera's lead melts to a third.</summary>
    private const float LeadTime = 5;

    /// <summary>The part of its speed that it loses in a second when the arrow has ended.</summary>
    private const float Braking = 4;

    private const float CaughtUp = 0.05f, RisenAbove = 0.1f;

    private readonly Vector2 targetPoint = RoundController.I.GetArcher(target, 0).Body.Position + AboveFeet;
    private Vector2 way, speed;
    private Vector2? lead;
    private float elapsed;
    private bool hasCaughtUp, hasEnded, isHandedOver;

    /// <summary>Lower than the target it lies somewhere, and there is nothing more to follow.</summary>
    public override void OnArrowEnded(byte kind) => hasEnded |= Place.Y < targetPoint.Y + 1;

    protected override void Move(float dt)
    {
        elapsed = MathF.Min(elapsed + dt, ZoomTime);
        isHandedOver |= (!hasEnded && HasReachedEnd(Target) && (Target == Side.Right || Place.Y > targetPoint.Y)) || FallsOn(Controller, targetPoint);
        if (isHandedOver)
        {
            Behavior.ReceiveArrow(RoundController.I.GetArcher(Target, 0).Body, Controller);
            return;
        }
        var now = Rig.Position;
        if (hasEnded) speed *= 1 - (Braking * dt).Saturate();
        else Chase(now, dt);
        float length = way.Length(), size = float.Lerp(Start.Size, Rig.BaseSize, elapsed / ZoomTime);
        var next = hasCaughtUp && !hasEnded ? Place : length > 1e-5f ? now + way / length * speed : now;
        if (hasEnded) next.Y = MathF.Max(next.Y, MathF.Min(now.Y, Place.Y));                  // after a steep fall it would sink into the ground
        Rig.SetSizeAndPosition(hasEnded ? next : KeepIn(Place, next, size), size);
    }

    /// <summary>Where it wants to go in this step.</summary>
    private void Chase(Vector2 now, float dt)
    {
        way = Place - now;
        hasCaughtUp |= way.Length() <= CaughtUp;
        if (!hasCaughtUp)
        {
            if ((Place.X - now.X) * Toward(Target) > 0 || Place.Y > now.Y + RisenAbove) lead ??= now - Place;
            lead *= 1 - (dt / LeadTime).Saturate();
            way = lead is { } ahead ? Place + ahead - now : default;
        }
        speed = Vector2.Abs(way);
    }
}
