using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Two fingers lead the view between that of the archer and the overview.</summary>
internal sealed class PinchZoomCameraMode : CameraMode
{
    /// <summary>Of the whole way, in a second.</summary>
    private const float Speed = 1.9f;

    /// <summary>So little of it is no movement yet.</summary>
    private const float DeadZone = 5.7f;

    /// <summary>So near to the archer the view snaps to him.</summary>
    private const float NearEnough = 0.05f;

    private readonly Archer archer;
    private readonly CameraView near, far;
    private CameraView start;
    private float level, anchor, goal;               // 0 at the archer, 1 in the overview
    private float? firstDistance;
    private bool isMoving;

    public PinchZoomCameraMode(Archer archer)
    {
        this.archer = archer;
        (near, far, start) = (CameraView.Near(archer.Body.Position), CameraView.Far(archer.Body.Position), CameraView.Now);
        level = anchor = goal = (start.Size - near.Size) / (far.Size - near.Size);
        Touch.PinchChanged += Pinch;
        Touch.PinchEnded += EndPinch;
        Touch.DragBegan += ShowAim;
        Touch.Tap += ShowAim;
    }

    public override void Step(float dt)
    {
        if (!isMoving && MathF.Abs(anchor - goal) < DeadZone * dt) return;
        isMoving = true;
        level += (goal - level).Clamp(-Speed * dt, Speed * dt);
        if (level > anchor) CameraView.Between(start, far, ((level - anchor) / (1 - anchor)).Saturate()).Show();
        else if (level < anchor) CameraView.Between(near, start, (level / anchor).Saturate()).Show();
    }

    public override void Dispose()
    {
        Touch.PinchChanged -= Pinch;
        Touch.PinchEnded -= EndPinch;
        Touch.DragBegan -= ShowAim;
        Touch.Tap -= ShowAim;
    }

    /// <summary>An inch covers the whole way.</summary>
    private void Pinch(float distance)
    {
        firstDistance ??= distance;
        goal = (anchor + distance - firstDistance.Value).Saturate();
    }

    private void EndPinch()
    {
        if (!IsCurrent(archer)) return;
        if (level <= NearEnough)
        {
            Behavior.ShowAim(archer, zoomedOut: false);
            return;
        }
        firstDistance = null;
        (goal, anchor, start) = (level, level, CameraView.Now);
    }

    private void ShowAim(TouchData touch)
    {
        if (IsCurrent(archer)) Behavior.ShowAim(archer, zoomedOut: true);
    }
}
