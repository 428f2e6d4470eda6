using System.Numerics;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>The longer an archer aims, the more one sees, up to a part of the place of play.</summary>
/// <param name="controller">Whoever moves him.</param>
/// <param name="reach">That part.</param>
internal sealed class AimCameraMode(ArcherController controller, float reach) : CameraMode
{
    private const float Rate = 2.5f, Ahead = 4.5f, Up = 2.2f, UsualRatio = 0.5625f;

    private readonly Vector2 place = controller.Archer.Body.Position;
    private float progress;

    public override void Step(float dt)
    {
        progress = (progress + (controller.Archer.IsAiming ? Rate : -Rate) * dt).Saturate();
        int inward = CameraView.Inward(place);
        float widest = (MathF.Abs(place.X - RoundCamera.ArcherMarginX * inward) + Rig.PlayRect.Right) * ScreenExt.GetCurrentRatio() / 2 * reach;
        float size = float.Lerp(Rig.BaseSize, widest, progress), growth = size / Rig.BaseSize - 1;
        var middle = CameraView.Near(place).Middle + growth * new Vector2(inward * ScreenExt.GetRatioScale(UsualRatio) * Ahead, Up);
        Rig.SetSizeAndPosition(middle, size);
    }
}
