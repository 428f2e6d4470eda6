using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Keeps moving objects in view, such as falling birds and an arrow. The closer they get to the target archer, the more the view shifts
/// towards that archer. Once the view reaches the edge of the play area, it ignores the objects and moves to the archer.
/// </summary>
internal sealed class MovingObjectsCameraMode : CameraMode
{
    /// <summary>How quickly the view follows the objects, per second. Higher values follow more closely.</summary>
    private const float ApproachRate = 5;

    /// <summary>
    /// Minimum horizontal movement of the view towards the archer per fixed step, as a fraction of the remaining distance.
    /// </summary>
    private const float MinStepX = 0.016f;

    /// <summary>Minimum vertical movement of the view towards the archer per fixed step, as a fraction of the remaining distance.</summary>
    private const float MinStepY = 0.05f;

    /// <summary>Distance from the archer at or below which the view stops, in world units.</summary>
    private const float ArrivalDistance = 0.1f;

    private readonly Side target = RoundController.I.GetCurrentTargetArcher().Side;
    private readonly Vector2 targetPoint = RoundController.I.GetCurrentTargetArcher().Body.Position + ArcherViewOffset;

    /// <summary>Maximum distance that the view moves along each axis per fixed step, in world units.</summary>
    private Vector2 maxStep;

    /// <summary>Initial horizontal distance between the objects and the archer. Null until the first update.</summary>
    private float? initialDistance;

    /// <summary>
    /// The archer's weight in the average position that the view follows, once the objects have reached the archer. Each object has a
    /// weight of up to 1.
    /// </summary>
    private int maxArcherWeight;
    private bool isHandedOver;

    public MovingObjectsCameraMode() => Objects.SetMain(RoundController.I.GetCurrentTargetArcher().Body.Transform);

    public override bool UsesFixedUpdate => true;

    private static MovingObjectsAgregator Objects => MovingObjectsAgregator.I;

    public override void Step(float dt)
    {
        var framing = Objects.GetFramingInfo();
        if (framing.Count < 1) return;

        var position = Rig.Position;
        UpdateArcherWeight(framing, position);
        isHandedOver |= HasReachedEnd(target) || Rig.ViewBounds.Bottom <= Rig.PlayRect.Bottom;

        var next = isHandedOver ? StepToArcher(position) : Vector2.Lerp(position, framing.Center.XY(), (ApproachRate * dt).Saturate());
        if (!isHandedOver) maxStep = Vector2.Abs(next - position);
        Rig.SetPosition(next.X, next.Y);
    }

    public override void Dispose()
    {
        if (MovingObjectsAgregator.Exists) Objects.Clear();
    }

    /// <summary>
    /// Shifts the view's focus towards the archer as the objects approach. Does nothing while the focus is near the centre of the view.
    /// </summary>
    private void UpdateArcherWeight(FramingInfo framing, Vector2 position)
    {
        float distance = MathF.Abs(targetPoint.X - framing.CenterWithoutMain.X);
        float size = Rig.Size / 2;
        var innerSize = initialDistance is null ? default : 2 * new Vector2(size, size * ScreenExt.GetCurrentRatio());
        if (Area.Around(position, innerSize).Contains(framing.Center.XY())) return;

        if (initialDistance is { } first)
        {
            float progress = (1 - distance / MathF.Max(first, 1e-3f)).Saturate();
            Objects.SetMainWeight(maxArcherWeight * progress);
        }
        else
        {
            initialDistance = distance;
            maxArcherWeight = framing.Count - 1;
        }
    }

    private Vector2 StepToArcher(Vector2 position)
    {
        var offset = targetPoint - position;
        maxStep = Vector2.Max(maxStep, Vector2.Abs(offset) * new Vector2(MinStepX, MinStepY));
        return offset.Length() > ArrivalDistance ? position + Vector2.Normalize(offset) * maxStep : position;
    }
}
