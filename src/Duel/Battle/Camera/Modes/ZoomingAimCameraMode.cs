using System.Numerics;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Shows an archer who is about to shoot. While he draws his bow one sees more of what lies ahead of him.</summary>
internal sealed class ZoomingAimCameraMode : CameraMode
{
    /// <summary>How far the view goes ahead, and down, while it grows by the size of the closest one.</summary>
    private const float Ahead = 2.5f, Down = 1;

    /// <summary>Sizes in a second.</summary>
    private const float OutSpeed = 5, InSpeed = 8;

    private const float ShortestZoom = 0.2f, UsualRatio = 0.5625f;

    /// <summary>So far above and below the place of play one may see while he aims.</summary>
    private static readonly Vector2 moreRoom = new(0, 0.5f);

    private readonly Archer archer;
    private readonly CameraView near, far;
    private bool hasZoomedOut, isOut;
    private CameraGlide? glide;

    /// <param name="archer">Who aims.</param>
    /// <param name="zoomedOut">The view comes from further away.</param>
    public ZoomingAimCameraMode(Archer archer, bool zoomedOut)
    {
        (this.archer, hasZoomedOut) = (archer, zoomedOut);
        Behavior.RaiseShowsAim();
        Touch.PinchBegan += Pinch;
        near = CameraView.Near(archer.Body.Position);
        far = WithinLimits(ViewWhileAiming(archer.Body.Position));
        Rig.SetBoundsExtension(archer.IsAimInterrupted ? moreRoom : default, 0);
    }

    public override void Step(float dt)
    {
        bool aims = archer.IsAiming || archer.IsAimInterrupted;
        hasZoomedOut |= aims;
        if (aims && (!isOut || glide is null)) ZoomOut();
        else if (!aims && hasZoomedOut && (isOut || glide is null)) ZoomIn();
        glide?.Advance(dt);
    }

    public override void Dispose()
    {
        Touch.PinchBegan -= Pinch;
        Rig.SetBoundsExtension(default, 1);
    }

    private static CameraView ViewWhileAiming(Vector2 place)
    {
        float size = Rig.AimSize, growth = size / Rig.BaseSize - 1;
        return new(CameraView.Near(place).Middle + growth * new Vector2(CameraView.Inward(place) * ScreenExt.GetRatioScale(UsualRatio) * Ahead, -Down), size);
    }

    /// <summary>As the camera would show it; it stays where it is.</summary>
    private static CameraView WithinLimits(CameraView wanted)
    {
        Rig.SetBoundsExtension(moreRoom, 0);
        var now = CameraView.Now;
        wanted.Show();
        var shown = CameraView.Now;
        now.Show();
        return shown;
    }

    private void ZoomOut()
    {
        Behavior.RaiseShowsAim();
        Rig.SetBoundsExtension(moreRoom, 0.5f);
        (isOut, glide) = (true, GlideTo(far, OutSpeed));
    }

    private void ZoomIn()
    {
        Rig.SetBoundsExtension(default, 0.5f);
        (isOut, glide) = (false, GlideTo(near, InSpeed));
    }

    private static CameraGlide GlideTo(CameraView goal, float speed) =>
        new(CameraView.Now, goal, MathF.Max(MathF.Abs(goal.Size - Rig.Size) / speed, ShortestZoom));

    private void Pinch(float distance)
    {
        if (IsLedByPlayer(archer)) Behavior.PinchZoom(archer);
    }
}
