using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Keeps what still moves in view: birds that fall, an arrow; and the more they near him, the archer under fire. At the edge he is all that counts.</summary>
internal sealed class MovingObjectsCameraMode : CameraMode
{
    /// <summary>The part of the way to them that it makes in a second, roughly.</summary>
    private const float Rate = 5;

    /// <summary>The least parts of the way to the archer that it makes in a step.</summary>
    private const float LeastX = 0.016f, LeastY = 0.05f;

    private const float Arrived = 0.1f;

    private readonly Side target = RoundController.I.GetCurrentTargetArcher().Side;
    private readonly Vector2 targetPoint = RoundController.I.GetCurrentTargetArcher().Body.Position + AboveFeet;
    private Vector2 speed;
    private float? firstDistance;
    private int count;
    private bool isHandedOver;

    public MovingObjectsCameraMode() => Objects.SetMain(RoundController.I.GetCurrentTargetArcher().Body.Transform);

    public override bool UsesFixedUpdate => true;

    private static MovingObjectsAgregator Objects => MovingObjectsAgregator.I;

    public override void Step(float dt)
    {
        var framing = Objects.GetFramingInfo();
        if (framing.Count < 1) return;
        var now = Rig.Position;
        WeighArcher(framing, now);
        isHandedOver |= HasReachedEnd(target) || Rig.ViewBounds.Bottom <= Rig.PlayRect.Bottom;
        var next = isHandedOver ? NearArcher(now) : Vector2.Lerp(now, framing.Center.XY(), (Rate * dt).Saturate());
        if (!isHandedOver) speed = Vector2.Abs(next - now);
        Rig.SetPosition(next.X, next.Y);
    }

    public override void Dispose()
    {
        if (MovingObjectsAgregator.Exists) Objects.Clear();
    }

    /// <summary>The nearer they come to him, the more he draws the view to himself.</summary>
    private void WeighArcher(FramingInfo framing, Vector2 now)
    {
        float size = Rig.Size / 2, distance = MathF.Abs(targetPoint.X - framing.CenterWithoutMain.X);
        var inner = Area.Around(now, firstDistance is null ? default : 2 * new Vector2(size, size * ScreenExt.GetCurrentRatio()));
        if (inner.Contains(framing.Center.XY())) return;
        if (firstDistance is { } first) Objects.SetMainWeight(count * (1 - distance / MathF.Max(first, 1e-3f)).Saturate());
        else (firstDistance, count) = (distance, framing.Count - 1);
    }

    private Vector2 NearArcher(Vector2 now)
    {
        var way = targetPoint - now;
        speed = Vector2.Max(speed, Vector2.Abs(way) * new Vector2(LeastX, LeastY));
        return way.Length() > Arrived ? now + Vector2.Normalize(way) * speed : now;
    }
}
