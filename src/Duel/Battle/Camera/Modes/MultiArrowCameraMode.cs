using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Flies along the way that one arrow would have taken while several fly round it.</summary>
internal sealed class MultiArrowCameraMode(ArrowController arrow, Side target) : CameraMode
{
    /// <summary>The part of its speed that it loses in a second when the arrows have come down.</summary>
    private const float Braking = 4;

    private readonly ArrowFlight flight = arrow.Flight;
    private readonly Vector2 lead = Rig.Position - arrow.Flight.LaunchPosition;
    private readonly ArcherBody targetBody = RoundController.I.GetArcher(target, 0).Body;
    private float elapsed;
    private Vector2 speed;

    public Transform Arrow { get; } = arrow.Transform;

    public override bool UsesFixedUpdate => true;

    public override void Step(float dt)
    {
        elapsed += dt;
        if (HasReachedEnd(target) || FallsOn(arrow, targetBody.Position + AboveFeet))
        {
            Behavior.ReceiveArrow(targetBody, arrow);
            return;
        }
        var (now, place) = (Rig.Position, flight.At(elapsed));
        var way = place + lead - now;
        var next = now + way;
        if (place.Y > targetBody.Position.Y) speed = Vector2.Abs(way);
        else
        {
            speed *= 1 - (Braking * dt).Saturate();
            next = way.Length() > 1e-5f ? now + Vector2.Normalize(way) * speed : now;
        }
        next.X = Further(target, now.X, next.X);
        if (arrow.IsAlive()) next = KeepIn(place, next, Rig.Size);
        Rig.SetPosition(next.X, next.Y);
    }

    public override void Dispose()
    {
        if (MovingObjectsAgregator.Exists) MovingObjectsAgregator.I.Clear();
    }
}
