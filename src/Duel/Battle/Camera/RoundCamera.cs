using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// The cameras of the battle: one for the plane of play, and behind and in front of it one each for what moves less or more, which gives the world its depth.
/// They look at the same place and never past <see cref="PlayRect"/>. Whoever wants to see something asks the <see cref="Behavior"/>. What one sees follows
/// softly, so that no change of mind makes the picture jerk.
/// </summary>
[StepOrder(-100)]                                       // before what is placed by what one sees
public sealed class RoundCamera : SingleBehaviour<RoundCamera>
{
    /// <summary>Above the ground that an archer stands on, and ahead of him: there one looks to see him and where he aims.</summary>
    public const float ArcherMarginY = 1.9f, ArcherMarginX = 1.5f;

    /// <summary>Half the height of the closest view on a usual screen. Others show as much to the sides, and never less above and below.</summary>
    private const float UsualSize = 2.5f, UsualAspect = 1.78f;

    private const float FieldOfView = 40;

    /// <summary>Seconds by which what one sees lags behind.</summary>
    public const float Softness = 0.1f;

    /// <summary>Half of what one sees more to the sides while an archer aims.</summary>
    private const float MoreWhileAiming = 4.5f;

    private Camera farCam = null!, frontCam = null!;
    private Transform view = null!, lens = null!;
    private SmoothMotion[] motions = [];
    private SoftMotion soft;
    private Routine? extending;
    private float zoomFactor = 1;

    public Camera MainCam { get; private set; } = null!;

    public CameraBehavior Behavior { get; private set; } = null!;

    public CameraShake Shake { get; private set; } = null!;

    /// <summary>The place of the battle: the view stays within it, and arrows that leave it are gone.</summary>
    public Area PlayRect { get; set; }

    /// <summary>How far the view may leave <see cref="PlayRect"/> at each side, and above and below.</summary>
    public Vector2 BoundsExtension { get; private set; }

    /// <summary>Half the height of the closest view.</summary>
    public float BaseSize => UsualSize * MathF.Max(1, UsualAspect / Stage.Screen.Aspect);

    /// <summary>Half the height of the view while an archer aims.</summary>
    public float AimSize => BaseSize + MoreWhileAiming / Stage.Screen.Aspect;

    /// <summary>Half the height of the view.</summary>
    public float Size => lens.LocalPosition.Z;

    public float ZoomFactor => Size / BaseSize;

    public Vector2 Position => Transform.Position.XY();

    /// <summary>Place and size of the view.</summary>
    private Vector3 Wanted => new(Position, Size);

    public float FarCamDepth => farCam.Transform.Position.Z;

    /// <summary>What the view shows.</summary>
    public Area ViewBounds => ScreenExt.GetViewBounds(Position, Size);

    /// <summary>Builds the rig; the scene of the round does so once.</summary>
    public static RoundCamera Create() => Templates.Build(static () =>
    {
        var rig = new SceneObject(nameof(RoundCamera));
        var lens = new SceneObject("Lens", rig.Transform);
        lens.Transform.LocalPosition = new(0, 0, UsualSize);
        var view = new SceneObject("View", rig.Transform).Transform;
        var shake = new SceneObject("Shake", view).Add<CameraShake>();
        int back = 1 << GameLayers.Back, front = 1 << GameLayers.Front;
        Camera Add(string name, int order, int layers, bool isPerspective) => new SceneObject(name, shake.Transform).Add(
            new Camera { IsPerspective = isPerspective, FieldOfView = FieldOfView, Order = order, Layers = layers, HalfHeight = UsualSize });
        return rig.Add(new RoundCamera
        {
            view = view,
            lens = lens.Transform,
            motions = [rig.Add<SmoothMotion>(), lens.Add<SmoothMotion>()],
            farCam = Add("Far camera", -1, back, isPerspective: true),
            MainCam = Add("Main camera", 0, ~(back | front), isPerspective: false),
            frontCam = Add("Front camera", 1, front, isPerspective: true),
            Behavior = rig.Add<CameraBehavior>(),
            Shake = shake,
        });
    });

    /// <param name="playRect">See <see cref="PlayRect"/>.</param>
    /// <param name="zoomFactor">1 for the closest view.</param>
    /// <param name="position">The middle of the view.</param>
    public void SetView(Area playRect, float zoomFactor, Vector2 position)
    {
        PlayRect = playRect;
        SetZoomAndPosition(position, zoomFactor);
        ShowAtOnce();
    }

    public void SetSize(float size)
    {
        lens.LocalPosition = new(0, 0, size);
        zoomFactor = ZoomFactor;
    }

    public void SetZoomAndPosition(Vector2 position, float factor) => SetSizeAndPosition(position, BaseSize * factor);

    public void SetSizeAndPosition(Vector2 position, float size)
    {
        SetSize(size);
        SetPosition(position.X, position.Y);
    }

    /// <summary>As near to this place as the limits allow. What is no number stays as it is.</summary>
    public void SetPosition(float x, float y)
    {
        if (float.IsNaN(x)) x = Position.X;
        if (float.IsNaN(y)) y = Position.Y;
        var view = ScreenExt.GetViewBounds(new(x, y), Size);
        x += Correction(view.Left, view.Right, PlayRect.Left - BoundsExtension.X, PlayRect.Right + BoundsExtension.X);
        y += Correction(view.Bottom, view.Top, PlayRect.Bottom - BoundsExtension.Y, PlayRect.Top + BoundsExtension.Y);
        Transform.Position = new(x, y, 0);
    }

    /// <summary>What one sees doesn't follow softly this time.</summary>
    public void ShowAtOnce()
    {
        soft = new(Wanted);
        Show();
    }

    /// <param name="extension">See <see cref="BoundsExtension"/>.</param>
    /// <param name="duration">Seconds until it holds.</param>
    public void SetBoundsExtension(Vector2 extension, float duration)
    {
        extending?.Stop();
        if (duration > 0) extending = StartRoutine(Extend(extension, duration));
        else BoundsExtension = extension;
    }

    /// <summary>
    /// How far behind the plane of play something lies that is seen as if the view were so much higher, from the middle to the edge. It moves and grows the less
    /// for it; below 0 it lies in front and does both more.
    /// </summary>
    public static float GetDepth(float moreHeight) => -MathUtils.GetCameraDistance(moreHeight, FieldOfView);

    /// <summary>The middle of the closest view of an archer.</summary>
    public static Vector2 GetArcherViewPoint(ArcherBody body) => body.Position + new Vector2(ArcherMarginX * body.Facing, ArcherMarginY);

    /// <summary>From now on the layer fills the same part of the background, however far away it is.</summary>
    public void AttachBackLayer(ParallaxBack layer)
    {
        var it = layer.Transform;
        float scale = MathUtils.GetViewHalfWidth(layer.ScaleFactor, it.Position.Z, FarCamDepth, FieldOfView);
        it.LocalScale = new(scale, scale, 1);
        it.Position = farCam.Transform.Position with { Z = it.Position.Z };
        farCam.Transform.Attach(it);
    }

    /// <summary>From now on the layer stays where it is on the screen, in front of everything.</summary>
    public void AttachFrontLayer(ParallaxFront layer)
    {
        layer.Transform.Position += frontCam.Transform.Position;
        frontCam.Transform.Attach(layer.Transform);
    }

    /// <summary>Puts something that only comes up for a moment in front of everything. It is as large as in the usual view, however near the camera is.</summary>
    /// <param name="at">0, 0 is the lower left corner of the screen, 1, 1 the upper right one.</param>
    public void PutInFront(Transform it, Vector2 at)
    {
        it.Object.SetLayerOfAll(GameLayers.Front);
        it.Position = frontCam.ViewportToWorld(at);
        it.LocalScale = new(MainCam.HalfHeight / (Style.H / Style.Unit / 2));
        frontCam.Transform.Attach(it);
    }

    /// <summary>A frame call takes over from what has moved it in fixed steps.</summary>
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
        soft.Follow(Wanted, Softness, Time.Delta);
        Show();
    }

    protected override void CleanUp() { }

    /// <summary>How far something has to be moved to lie between two limits; the lower one counts if there is no room.</summary>
    private static float Correction(float from, float to, float least, float most) => from < least ? least - from : to > most ? most - to : 0;

    private void KeepZoom()
    {
        SetZoomAndPosition(Position, zoomFactor);
        ShowAtOnce();
    }

    private void Show()
    {
        var (x, y, size) = (soft.Value.X, soft.Value.Y, soft.Value.Z);
        view.Position = new(x, y, 0);
        MainCam.HalfHeight = size;
        // From there a perspective camera sees as much of the plane of play as the main one.
        var place = new Vector3(0, 0, MathUtils.GetCameraDistance(size, FieldOfView));
        (farCam.Transform.LocalPosition, frontCam.Transform.LocalPosition) = (place, place);
    }

    private IEnumerator Extend(Vector2 extension, float duration)
    {
        var (from, start) = (BoundsExtension, Time.Now);
        for (; Time.Now < start + duration; BoundsExtension = Vector2.Lerp(from, extension, ((Time.Now - start) / duration).Saturate())) yield return null;
        BoundsExtension = extension;
    }
}
