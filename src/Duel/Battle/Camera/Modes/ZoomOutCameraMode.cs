using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Shows the whole width of the place of play.</summary>
internal sealed class ZoomOutCameraMode : CameraMode
{
    private const float Duration = 0.5f;

    private readonly CameraGlide glide = new(CameraView.Now, new(Rig.Position, ScreenExt.GetCurrentRatio() / 2 * Rig.PlayRect.Width), Duration);

    public override void Step(float dt) => glide.Advance(dt);
}
