using Kelthorn.App;

namespace Kelthorn.Battle;

/// <summary>Shows nearly the whole place of play to the player who is about to aim, until he touches it.</summary>
internal sealed class OverviewCameraMode : CameraMode
{
    private const float Duration = 1 / 3f;

    private readonly Archer archer;
    private readonly CameraGlide glide;
    private Action? final;

    public OverviewCameraMode(Archer archer, Action? final)
    {
        (this.archer, this.final) = (archer, final);
        glide = new(CameraView.Now, CameraView.Far(archer.Body.Position), Duration);
        Touch.PinchBegan += Pinch;
        Touch.Tap += ShowAim;
        Touch.DragBegan += ShowAim;
    }

    public override void Step(float dt)
    {
        glide.Advance(dt);
        if (!glide.IsOver) return;
        var call = final;
        final = null;
        call?.Invoke();
    }

    public override void Dispose()
    {
        Touch.PinchBegan -= Pinch;
        Touch.Tap -= ShowAim;
        Touch.DragBegan -= ShowAim;
    }

    private void Pinch(float distance)
    {
        if (IsLedByPlayer(archer)) Behavior.PinchZoom(archer);
    }

    private void ShowAim(TouchData touch)
    {
        if (IsLedByPlayer(archer)) Behavior.ShowAim(archer, zoomedOut: true);
    }
}
