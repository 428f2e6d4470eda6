using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// The battle cameras: one for the gameplay, one for the background layers and one for the foreground layers. <see cref="Position"/> and
/// <see cref="Size"/> describe the target view, which stays within <see cref="PlayRect"/>. The cameras follow it smoothly to avoid jumps.
/// To show something, call a method of <see cref="Behavior"/>.
/// </summary>
[StepOrder(-100)]                                           // before objects that are positioned relative to the cameras
public sealed class RoundCamera : SingleBehaviour<RoundCamera>
{
    /// <summary>Height of the view's centre above the archer's feet, in world units.</summary>
    public const float ArcherMarginY = 1.9f;

    /// <summary>
    /// Horizontal distance from the archer to the centre of the view, in world units. Leaves more room in front of the archer.
    /// </summary>
    public const float ArcherMarginX = 1.5f;

    /// <summary>
    /// How far the cameras lag behind a steadily moving target view, in seconds. Higher values make the movement smoother.
    /// </summary>
    public const float LagSeconds = 0.1f;

    /// <summary>Half the height of the closest view on a 16:9 or wider screen, in world units.</summary>
    private const float ReferenceSize = 2.5f;

    /// <summary>Aspect ratio (width / height) of a 16:9 screen. Narrower screens show the same width and more above and below.</summary>
    private const float ReferenceAspect = 1.78f;

    /// <summary>Vertical field of view of the background and foreground cameras, in degrees.</summary>
    private const float FieldOfView = 40;

    /// <summary>Additional width on each side of the view while an archer aims, in world units.</summary>
    private const float AimingMargin = 4.5f;

    private Camera farCam = null!;
    private Camera frontCam = null!;

    /// <summary>Parent of the cameras. Follows the target view smoothly.</summary>
    private Transform cameraMount = null!;

    /// <summary>
    /// Stores <see cref="Size"/> in its z coordinate. This lets a <see cref="FixedStepInterpolation"/> interpolate the size between fixed
    /// steps, just like the position.
    /// </summary>
    private Transform sizeHolder = null!;

    private FixedStepInterpolation[] motions = [];
    private SmoothFollow smoothView;
    private Routine? extensionRoutine;

    /// <summary>
    /// The most recently requested zoom factor. It is reapplied when the screen is resized, because that changes <see cref="BaseSize"/>.
    /// </summary>
    private float requestedZoomFactor = 1;

    public Camera MainCam { get; private set; } = null!;

    public CameraBehavior Behavior { get; private set; } = null!;

    public CameraShake Shake { get; private set; } = null!;

    /// <summary>
    /// Bounds of the play area, in world units. The view stays within them, and arrows that leave them are out of bounds.
    /// </summary>
    public Area PlayRect { get; set; }

    /// <summary>
    /// How far the view may extend beyond <see cref="PlayRect"/>, in world units: x on the left and right, y above and below.
    /// </summary>
    public Vector2 BoundsExtension { get; private set; }

    /// <summary>Half the height of the closest view, in world units. Depends on the screen's aspect ratio.</summary>
    public float BaseSize => ReferenceSize * MathF.Max(1, ReferenceAspect / Stage.Screen.Aspect);

    /// <summary>Half the height of the view while an archer aims, in world units.</summary>
    public float AimSize => BaseSize + AimingMargin / Stage.Screen.Aspect;

    /// <summary>Half the height of the view that the cameras are moving to, in world units.</summary>
    public float Size => sizeHolder.LocalPosition.Z;

    /// <summary>Zoom factor of the target view. 1 is the closest view, and higher values zoom out.</summary>
    public float ZoomFactor => Size / BaseSize;

    /// <summary>Centre of the target view.</summary>
    public Vector2 Position => Transform.Position.XY();

    public float FarCamDepth => farCam.Transform.Position.Z;

    /// <summary>The area covered by the target view. The area on screen can differ while the cameras are catching up.</summary>
    public Area ViewBounds => ScreenExt.GetViewBounds(Position, Size);

    /// <summary>Position (x, y) and size (z) of the target view.</summary>
    private Vector3 TargetView => new(Position, Size);

    /// <summary>Creates the battle cameras. Called once by the battle scene.</summary>
    public static RoundCamera Create() => Templates.Build(static () =>
    {
        var rig = new SceneObject(nameof(RoundCamera));
        var lens = new SceneObject("Lens", rig.Transform);
        lens.Transform.LocalPosition = new(0, 0, ReferenceSize);
        var view = new SceneObject("View", rig.Transform).Transform;
        var shake = new SceneObject("Shake", view).Add<CameraShake>();

        int back = 1 << GameLayers.Back;
        int front = 1 << GameLayers.Front;
        return rig.Add(new RoundCamera
        {
            cameraMount = view,
            sizeHolder = lens.Transform,
            motions = [rig.Add<FixedStepInterpolation>(), lens.Add<FixedStepInterpolation>()],
            farCam = AddCamera("Far camera", -1, back, isPerspective: true),
            MainCam = AddCamera("Main camera", 0, ~(back | front), isPerspective: false),
            frontCam = AddCamera("Front camera", 1, front, isPerspective: true),
            Behavior = rig.Add<CameraBehavior>(),
            Shake = shake,
        });

        Camera AddCamera(string name, int order, int layers, bool isPerspective) => new SceneObject(name, shake.Transform).Add(
            new Camera { IsPerspective = isPerspective, FieldOfView = FieldOfView, Order = order, Layers = layers, HalfHeight = ReferenceSize });
    });

    /// <summary>Sets the play area and immediately shows a view of it.</summary>
    /// <param name="playRect">The new <see cref="PlayRect"/>.</param>
    /// <param name="zoomFactor">1 is the closest view, and higher values zoom out.</param>
    /// <param name="position">Centre of the view.</param>
    public void SetView(Area playRect, float zoomFactor, Vector2 position)
    {
        PlayRect = playRect;
        SetZoomAndPosition(position, zoomFactor);
        ShowAtOnce();
    }

    public void SetSize(float size)
    {
        sizeHolder.LocalPosition = new(0, 0, size);
        requestedZoomFactor = ZoomFactor;
    }

    public void SetZoomAndPosition(Vector2 position, float factor) => SetSizeAndPosition(position, BaseSize * factor);

    public void SetSizeAndPosition(Vector2 position, float size)
    {
        SetSize(size);
        SetPosition(position.X, position.Y);
    }

    /// <summary>
    /// Moves the target view to a position, or as close as <see cref="PlayRect"/> allows. Pass NaN to leave a coordinate unchanged.
    /// </summary>
    public void SetPosition(float x, float y)
    {
        if (float.IsNaN(x)) x = Position.X;
        if (float.IsNaN(y)) y = Position.Y;

        var view = ScreenExt.GetViewBounds(new(x, y), Size);
        x += Correction(view.Left, view.Right, PlayRect.Left - BoundsExtension.X, PlayRect.Right + BoundsExtension.X);
        y += Correction(view.Bottom, view.Top, PlayRect.Bottom - BoundsExtension.Y, PlayRect.Top + BoundsExtension.Y);
        Transform.Position = new(x, y, 0);
    }

    /// <summary>Moves the cameras to the target view immediately, without smoothing.</summary>
    public void ShowAtOnce()
    {
        smoothView = new(TargetView);
        Show();
    }

    /// <summary>Changes <see cref="BoundsExtension"/>, either gradually or immediately.</summary>
    /// <param name="extension">The new value.</param>
    /// <param name="duration">Duration of the change in seconds, or 0 to apply it immediately.</param>
    public void SetBoundsExtension(Vector2 extension, float duration)
    {
        extensionRoutine?.Stop();
        if (duration > 0) extensionRoutine = StartRoutine(ExtendBounds(extension, duration));
        else BoundsExtension = extension;
    }

    /// <summary>Returns the z coordinate for a parallax layer, based on how much more of the world is visible at that depth.</summary>
    /// <param name="moreHeight">
    /// Additional height visible above and below, compared with the gameplay plane, in world units. Higher values put the layer further
    /// away, which makes it move and scale less. Negative values put it in front of the gameplay plane.
    /// </param>
    public static float GetDepth(float moreHeight) => -MathUtils.GetCameraDistance(moreHeight, FieldOfView);

    /// <summary>Returns the centre of the closest view of an archer.</summary>
    public static Vector2 GetArcherViewPoint(ArcherBody body) => body.Position + new Vector2(ArcherMarginX * body.Facing, ArcherMarginY);

    /// <summary>
    /// Attaches a background layer to the far camera. Scales the layer so that its size on screen doesn't depend on its depth.
    /// </summary>
    public void AttachBackLayer(ParallaxBack layer)
    {
        var transform = layer.Transform;
        float scale = MathUtils.GetViewHalfWidth(layer.ScaleFactor, transform.Position.Z, FarCamDepth, FieldOfView);
        transform.LocalScale = new(scale, scale, 1);
        transform.Position = farCam.Transform.Position with { Z = transform.Position.Z };
        farCam.Transform.Attach(transform);
    }

    /// <summary>Attaches a foreground layer to the front camera, which keeps it fixed on screen.</summary>
    public void AttachFrontLayer(ParallaxFront layer)
    {
        layer.Transform.Position += frontCam.Transform.Position;
        frontCam.Transform.Attach(layer.Transform);
    }

    /// <summary>
    /// Shows a short-lived effect in front of everything else. Its position and size on screen stay the same when the camera moves or
    /// zooms.
    /// </summary>
    /// <param name="effect">Root transform of the effect.</param>
    /// <param name="screenPosition">Position on screen, from (0, 0) at the bottom left to (1, 1) at the top right.</param>
    public void PutInFront(Transform effect, Vector2 screenPosition)
    {
        effect.Object.SetLayerRecursively(GameLayers.Front);
        effect.Position = frontCam.ViewportToWorld(screenPosition);
        effect.LocalScale = new(MainCam.HalfHeight / (Style.H / Style.WorldUnit / 2));
        frontCam.Transform.Attach(effect);
    }

    /// <summary>
    /// Stops the target view at the position currently displayed. Called when a camera mode that runs in fixed steps ends. Otherwise, the
    /// view would jump to its position at the latest step.
    /// </summary>
    internal void Settle()
    {
        foreach (var motion in motions) motion.Settle();
    }

    protected override void Construct()
    {
        ShowAtOnce();
        Listen(() => Stage.Screen.Resized += KeepZoom, () => Stage.Screen.Resized -= KeepZoom);
    }

    protected override void OnLateFrame()
    {
        smoothView.Follow(TargetView, LagSeconds, Time.Delta);
        Show();
    }

    protected override void CleanUp() { }

    /// <summary>
    /// Returns how far a range has to move to lie between two limits. A range that extends beyond both is aligned with the lower limit.
    /// </summary>
    private static float Correction(float start, float end, float min, float max)
    {
        if (start < min) return min - start;
        if (end > max) return max - end;
        return 0;
    }

    private void KeepZoom()
    {
        SetZoomAndPosition(Position, requestedZoomFactor);
        ShowAtOnce();
    }

    /// <summary>Applies the smoothed view to the cameras.</summary>
    private void Show()
    {
        float size = smoothView.Value.Z;
        cameraMount.Position = smoothView.Value with { Z = 0 };
        MainCam.HalfHeight = size;

        // At this distance, a perspective camera shows the same part of the gameplay plane as the main camera.
        var distance = new Vector3(0, 0, MathUtils.GetCameraDistance(size, FieldOfView));
        farCam.Transform.LocalPosition = distance;
        frontCam.Transform.LocalPosition = distance;
    }

    private IEnumerator ExtendBounds(Vector2 extension, float duration)
    {
        var startExtension = BoundsExtension;
        double startTime = Stage.Clock.Now;
        while (Stage.Clock.Now < startTime + duration)
        {
            yield return null;
            BoundsExtension = Vector2.Lerp(startExtension, extension, ((float)(Stage.Clock.Now - startTime) / duration).Saturate());
        }
        BoundsExtension = extension;
    }
}
