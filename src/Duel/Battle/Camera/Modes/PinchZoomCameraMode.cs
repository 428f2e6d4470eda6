using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Pinch zoom between a close-up of the archer and the overview.</summary>
internal sealed class PinchZoomCameraMode : CameraMode
{
    /// <summary>Maximum zoom speed. At 1, zooming all the way in or out takes one second.</summary>
    private const float Speed = 1.9f;

    /// <summary>
    /// How far a pinch must change the zoom level before the view moves, per second of frame time: 0.095 at 60 frames per second.
    /// </summary>
    private const float DeadZone = 5.7f;

    /// <summary>
    /// Zoom level at or below which the view returns to the archer when the pinch ends. 0 is fully zoomed in, 1 is the overview.
    /// </summary>
    private const float SnapLevel = 0.05f;

    private readonly Archer archer;
    private readonly CameraView nearView;
    private readonly CameraView farView;

    /// <summary>Current zoom level, from 0 (fully zoomed in on the archer) to 1 (overview).</summary>
    private float level;
    private float targetLevel;

    private float levelAtPinchStart;
    private CameraView viewAtPinchStart;

    /// <summary>Distance between the fingers at the start of the pinch, in inches. Null until the fingers move.</summary>
    private float? distanceAtPinchStart;
    private bool isMoving;

    public PinchZoomCameraMode(Archer archer)
    {
        this.archer = archer;
        nearView = CameraView.Near(archer.Body.Position);
        farView = CameraView.Far(archer.Body.Position);
        viewAtPinchStart = CameraView.Now;
        level = levelAtPinchStart = targetLevel = (viewAtPinchStart.Size - nearView.Size) / (farView.Size - nearView.Size);

        Touch.PinchChanged += Pinch;
        Touch.PinchEnded += EndPinch;
        Touch.DragBegan += ShowAim;
        Touch.Tap += ShowAim;
    }

    public override void Step(float dt)
    {
        if (!isMoving && MathF.Abs(levelAtPinchStart - targetLevel) < DeadZone * dt) return;
        isMoving = true;
        level += (targetLevel - level).Clamp(-Speed * dt, Speed * dt);

        if (level > levelAtPinchStart)
        {
            float progress = ((level - levelAtPinchStart) / (1 - levelAtPinchStart)).Saturate();
            CameraView.Between(viewAtPinchStart, farView, progress).Show();
        }
        else if (level < levelAtPinchStart)
        {
            float progress = (level / levelAtPinchStart).Saturate();
            CameraView.Between(nearView, viewAtPinchStart, progress).Show();
        }
    }

    public override void Dispose()
    {
        Touch.PinchChanged -= Pinch;
        Touch.PinchEnded -= EndPinch;
        Touch.DragBegan -= ShowAim;
        Touch.Tap -= ShowAim;
    }

    /// <summary>Updates the target zoom level. Spreading the fingers zooms out, and one inch covers the full range.</summary>
    private void Pinch(float distance)
    {
        distanceAtPinchStart ??= distance;
        targetLevel = (levelAtPinchStart + distance - distanceAtPinchStart.Value).Saturate();
    }

    private void EndPinch()
    {
        if (!IsCurrent(archer)) return;
        if (level <= SnapLevel)
        {
            Behavior.ShowAim(archer, zoomedOut: false);
            return;
        }

        distanceAtPinchStart = null;
        targetLevel = level;
        levelAtPinchStart = level;
        viewAtPinchStart = CameraView.Now;
    }

    private void ShowAim(TouchData touch)
    {
        if (IsCurrent(archer)) Behavior.ShowAim(archer, zoomedOut: true);
    }
}
