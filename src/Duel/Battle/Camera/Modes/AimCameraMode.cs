using System.Numerics;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Zooms out while an archer aims, and back in afterwards.</summary>
/// <param name="controller">The archer's controller.</param>
/// <param name="reach">Maximum view width, as a fraction of the distance from the archer to the far end of the play area.</param>
internal sealed class AimCameraMode(ArcherController controller, float reach) : CameraMode
{
    /// <summary>Zoom speed. At 1, zooming all the way in or out takes one second.</summary>
    private const float Speed = 2.5f;

    /// <summary>How far the view shifts towards the opponent when zoomed out by a factor of 2, in world units on a 16:9 screen.</summary>
    private const float ForwardShift = 4.5f;

    /// <summary>How far the view moves up when zoomed out by a factor of 2, in world units.</summary>
    private const float UpwardShift = 2.2f;

    /// <summary>Aspect ratio (height / width) of a 16:9 screen.</summary>
    private const float ReferenceRatio = 0.5625f;

    private readonly Vector2 archerPosition = controller.Archer.Body.Position;
    private float progress;

    public override void Step(float dt)
    {
        progress = (progress + (controller.Archer.IsAiming ? Speed : -Speed) * dt).Saturate();

        int inward = CameraView.Inward(archerPosition);
        float fullWidth = MathF.Abs(archerPosition.X - RoundCamera.ArcherMarginX * inward) + Rig.PlayRect.Right;
        float maxSize = fullWidth * ScreenExt.GetCurrentRatio() / 2 * reach;
        float size = float.Lerp(Rig.BaseSize, maxSize, progress);

        float growth = size / Rig.BaseSize - 1;
        var offset = growth * new Vector2(inward * ScreenExt.GetRatioScale(ReferenceRatio) * ForwardShift, UpwardShift);
        Rig.SetSizeAndPosition(CameraView.Near(archerPosition).Middle + offset, size);
    }
}
