using Kelthorn.App;

namespace Kelthorn.Battle;

/// <summary>
/// Overview of nearly the whole play area, for looking around before a shot. A tap or drag returns to the archer, and a pinch zooms.
/// </summary>
internal sealed class OverviewCameraMode : CameraMode
{
    private const float ZoomSeconds = 1 / 3f;

    private readonly Archer archer;
    private readonly CameraGlide glide;
    private Action? finalCallback;

    public OverviewCameraMode(Archer archer, Action? final)
    {
        this.archer = archer;
        finalCallback = final;
        glide = new(CameraView.Now, CameraView.Far(archer.Body.Position), ZoomSeconds);
        Touch.PinchBegan += Pinch;
        Touch.Tap += ShowAim;
        Touch.DragBegan += ShowAim;
    }

    public override void Step(float dt)
    {
        glide.Advance(dt);
        if (!glide.IsOver) return;

        var callback = finalCallback;
        finalCallback = null;
        callback?.Invoke();
    }

    public override void Dispose()
    {
        Touch.PinchBegan -= Pinch;
        Touch.Tap -= ShowAim;
        Touch.DragBegan -= ShowAim;
    }

    private void Pinch(float distance)
    {
        if (CanLookAround(archer)) Behavior.PinchZoom(archer);
    }

    private void ShowAim(TouchData touch)
    {
        if (CanLookAround(archer)) Behavior.ShowAim(archer, zoomedOut: true);
    }
}
