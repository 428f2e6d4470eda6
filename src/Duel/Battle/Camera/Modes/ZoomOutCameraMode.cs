using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Zooms out to show the full width of the play area.</summary>
internal sealed class ZoomOutCameraMode : CameraMode
{
    private const float ZoomSeconds = 0.5f;

    private readonly CameraGlide glide = new(CameraView.Now, new(Rig.Position, ScreenExt.GetCurrentRatio() / 2 * Rig.PlayRect.Width), ZoomSeconds);

    public override void Step(float dt) => glide.Advance(dt);
}
