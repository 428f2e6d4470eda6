using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Shows an archer who is about to shoot, and zooms out while they aim to show more of what lies ahead.</summary>
internal sealed class ZoomingAimCameraMode : CameraMode
{
    /// <summary>How far the view shifts towards the opponent when zoomed out by a factor of 2, in world units on a 16:9 screen.</summary>
    private const float ForwardShift = 2.5f;

    /// <summary>How far the view moves down when zoomed out by a factor of 2, in world units.</summary>
    private const float DownwardShift = 1;

    /// <summary>Zoom-out speed: how fast half the view height grows, in world units per second.</summary>
    private const float ZoomOutSpeed = 5;

    /// <summary>Zoom-in speed: how fast half the view height shrinks, in world units per second.</summary>
    private const float ZoomInSpeed = 8;

    private const float MinZoomSeconds = 0.2f;

    /// <summary>Aspect ratio (height / width) of a 16:9 screen.</summary>
    private const float ReferenceRatio = 0.5625f;

    /// <summary>How far the view may extend above and below the play area while the archer aims, in world units.</summary>
    private static readonly Vector2 aimingExtension = new(0, 0.5f);

    private readonly Archer archer;
    private CameraView nearView;
    private CameraView farView;

    /// <summary>Whether the view has been zoomed out, and must return to the archer whenever they aren't aiming.</summary>
    private bool hasZoomedOut;

    /// <summary>Whether the most recent zoom was out rather than in.</summary>
    private bool wasZoomOut;
    private CameraGlide? glide;

    /// <param name="archer">An archer who is about to aim.</param>
    /// <param name="zoomedOut">Whether the view is currently zoomed out and has to return to the archer first.</param>
    public ZoomingAimCameraMode(Archer archer, bool zoomedOut)
    {
        this.archer = archer;
        hasZoomedOut = zoomedOut;
        Behavior.RaiseShowingAim();
        Touch.PinchBegan += Pinch;
        Stage.Current.Screen.Resized += OnResized;

        UpdateViews();
        Rig.SetBoundsExtension(archer.IsAimInterrupted ? aimingExtension : default, 0);
    }

    public override void Step(float dt)
    {
        bool isAiming = archer.IsAiming || archer.IsAimInterrupted;
        hasZoomedOut |= isAiming;
        if (isAiming && (!wasZoomOut || glide is null)) ZoomOut();
        else if (!isAiming && hasZoomedOut && (wasZoomOut || glide is null)) ZoomIn();
        glide?.Advance(dt);
    }

    public override void Dispose()
    {
        Touch.PinchBegan -= Pinch;
        Stage.Current.Screen.Resized -= OnResized;
        Rig.SetBoundsExtension(default, 1);
    }

    /// <summary>Calculates both views. They depend on the aspect ratio of the screen.</summary>
    private void UpdateViews()
    {
        nearView = CameraView.Near(archer.Body.Position);
        farView = LimitToPlayArea(GetAimingView(archer.Body.Position));
    }

    private void OnResized()
    {
        UpdateViews();
        hasZoomedOut = true;
        glide = null;                                       // the next step moves the camera to one of the new views
    }

    private static CameraView GetAimingView(Vector2 archerPosition)
    {
        float size = Rig.AimSize;
        float growth = size / Rig.BaseSize - 1;
        float ahead = CameraView.Inward(archerPosition) * ScreenExt.GetRatioScale(ReferenceRatio) * ForwardShift;
        return new(CameraView.Near(archerPosition).Middle + growth * new Vector2(ahead, -DownwardShift), size);
    }

    /// <summary>
    /// Returns the given view, clamped to the play area. Briefly moves the target view, and leaves
    /// <see cref="RoundCamera.BoundsExtension"/> changed.
    /// </summary>
    private static CameraView LimitToPlayArea(CameraView wanted)
    {
        Rig.SetBoundsExtension(aimingExtension, 0);
        var current = CameraView.Now;
        wanted.Show();
        var limited = CameraView.Now;
        current.Show();
        return limited;
    }

    private void ZoomOut()
    {
        Behavior.RaiseShowingAim();
        Rig.SetBoundsExtension(aimingExtension, 0.5f);
        wasZoomOut = true;
        glide = GlideTo(farView, ZoomOutSpeed);
    }

    private void ZoomIn()
    {
        Rig.SetBoundsExtension(default, 0.5f);
        wasZoomOut = false;
        glide = GlideTo(nearView, ZoomInSpeed);
    }

    private static CameraGlide GlideTo(CameraView goal, float speed) =>
        new(CameraView.Now, goal, MathF.Max(MathF.Abs(goal.Size - Rig.Size) / speed, MinZoomSeconds));

    private void Pinch(float distance)
    {
        if (CanLookAround(archer)) Behavior.PinchZoom(archer);
    }
}
