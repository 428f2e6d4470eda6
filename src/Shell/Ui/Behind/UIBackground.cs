using System.Collections;
using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Progression;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>Shows one of several menu backgrounds, and can blur it to make the elements in front stand out.</summary>
public sealed class UIBackground : SingleBehaviour<UIBackground>
{
    private const int Order = -10;
    private const float FadeSeconds = 1 / 3f;

    /// <summary>Resolution of the blurred image, relative to the screen.</summary>
    private const float BlurScale = 1 / 6f;

    /// <summary>Blur radius, in canvas units.</summary>
    private const float BlurRadius = 16;

    /// <summary>
    /// Maximum distance that the blurred image can move to the left, in canvas units. The element that shows it is this much wider than the
    /// window.
    /// </summary>
    private const float MaxOffset = 600;

    /// <summary>
    /// Delay between resizing the window and capturing a new blurred image, in seconds. Shorter than that of <see cref="UIBlurBack"/>,
    /// whose image includes this one.
    /// </summary>
    private const float ResizeDelay = 0.1f;

    private readonly Dictionary<BackgroundKind, Graphic> backgrounds = [];

    /// <summary>Effects for the current season, drawn in front of the background.</summary>
    private IReadOnlyList<EnvironmentObject> seasonalEffects = [];

    private Canvas canvas = null!;

    /// <summary>Element that shows the blurred image in front of the sharp background.</summary>
    private Painting blurredPicture = null!;

    private Tween? offsetTween;

    /// <summary>Waits for the window size to settle after a change.</summary>
    private Routine? resizeRoutine;

    /// <summary>How far the blurred image has moved to the left, in units of the 1920 by 1080 drawing.</summary>
    private float offset;

    private SKImage? blurredImage;

    public BackgroundKind Current { get; private set; }

    public bool IsBlurred { get; private set; }

    public static void Create() => Canvas.Create(nameof(UIBackground), order: Order).Object.Add<UIBackground>();

    /// <summary>Switches to another background immediately, without blur.</summary>
    public void SetBackground(BackgroundKind kind)
    {
        backgrounds.GetValueOrDefault(Current)?.Object.SetActive(false);
        Current = kind;
        if (!backgrounds.TryGetValue(kind, out var background)) backgrounds[kind] = background = CreateBackground(kind);

        background.Object.SetActive(true);
        foreach (var effect in seasonalEffects) effect.Object.SetActive(!effect.CampOnly || kind == BackgroundKind.Camp);
        UIManager.I.World = GetWorld(background);

        IsBlurred = false;
        blurredPicture.FadeTo(0, 0);
    }

    /// <summary>Changes the visual theme of the arena background. Throws if the arena background hasn't been shown yet.</summary>
    public void SetArenaWorld(PaperWorld world)
    {
        ((WorldBackground)backgrounds[BackgroundKind.Arena]).World = world;
        if (Current == BackgroundKind.Arena) UIManager.I.World = world;
    }

    /// <summary>Changes how the chest background is drawn. Throws if the chest background hasn't been shown yet.</summary>
    /// <param name="painter">
    /// Paints the background. Passing another callback repaints it, so reuse the callback while the drawing stays the same.
    /// </param>
    public void SetChestPainter(Action<Paper> painter) => ((WorldBackground)backgrounds[BackgroundKind.ChestScreen]).Painter = painter;

    /// <summary>
    /// Moves the lamp in the workshop background, which lights the displayed equipment from behind. The moss around the lamp and the tree
    /// stump below it move too. Throws if that background hasn't been shown yet.
    /// </summary>
    /// <param name="lamp">Position of the lamp in the 1920 by 1080 drawing, or null for the default position.</param>
    public void SetLamp(SKPoint? lamp = null) =>
        ((WorldBackground)backgrounds[BackgroundKind.Garage]).Painter = lamp is { } at ? p => Rooms.Workshop(p, at) : DrawWorkshop;

    /// <summary>Fades between the sharp and the blurred background.</summary>
    /// <param name="on">Whether to blur the background.</param>
    /// <param name="offset">How far to move the blurred image to the left, in units of the 1920 by 1080 drawing.</param>
    public void SetBlurred(bool on, float offset = 0)
    {
        if (on) MoveBlurredPicture(offset, IsBlurred ? FadeSeconds : 0);
        if (on == IsBlurred) return;

        IsBlurred = on;
        if (on) UpdateBlurredImage();
        blurredPicture.FadeTo(on ? 1 : 0, FadeSeconds, Ease.Linear);
    }

    protected override void Construct()
    {
        canvas = Object.Get<Canvas>()!;
        seasonalEffects = EnvironmentObject.CreateAll(Transform);
        blurredPicture = new SceneObject("Blurred", Transform).Add(new Painting { Painter = DrawBlurredImage, Overhang = 0, Alpha = 0 });
        MoveBlurredPicture(0, 0);
        SetBackground(BackgroundKind.Camp);
        canvas.Rect.SizeChanged += OnResized;
    }

    protected override void CleanUp() => blurredImage?.Dispose();

    private static PaperWorld GetWorld(Graphic background) => background is WorldBackground arena ? arena.World : ((PaperBackground)background).World;

    private Graphic CreateBackground(BackgroundKind kind)
    {
        var (world, painter) = GetPainter(kind);
        var container = new SceneObject(kind.ToString(), Transform);
        Graphic background = kind is BackgroundKind.Arena or BackgroundKind.ChestScreen or BackgroundKind.Garage
            ? container.Add(new WorldBackground { World = world, Painter = painter })
            : container.Add(new PaperBackground { World = world, Painter = painter });
        background.Rect.Stretch();
        background.Transform.SendToBack();
        if (kind == BackgroundKind.Camp)
            new SceneObject("Fire", background.Rect).Add(new Sketch { Drawer = DrawFire }).Object.Add<PaperFrame>();
        return background;
    }

    private static (PaperWorld World, Action<Paper> Picture) GetPainter(BackgroundKind kind) => kind switch
    {
        BackgroundKind.Camp => (PaperWorld.Camp, Festival.GetCampPainter(EnvironmentManager.Current.BackgroundImageCamp)),
        BackgroundKind.Arena => (PaperWorld.Castle, Scenery.DrawEdges),
        BackgroundKind.Garage => (PaperWorld.Swamp, DrawWorkshop),
        BackgroundKind.Shop => (PaperWorld.Castle, Rooms.Market),
        BackgroundKind.ChestScreen => (PaperWorld.Castle, static p => Vault.Draw(p, new(330, 600), 0.9f, 0, 1, 920)),
        _ => throw new UnsupportedValueException(kind),
    };

    private static void DrawWorkshop(Paper p) => Rooms.Workshop(p, new(730, 590));

    private static void DrawFire(SKCanvas canvas, Vector2 _)
    {
        using var paper = new Paper(canvas, PaperWorld.Camp);
        Camp.DrawFire(paper, Time.WrappedNow);
    }

    /// <summary>Captures a new blurred image once the window size has settled. Until then, the old one is stretched.</summary>
    private void OnResized()
    {
        PlaceBlurredPicture();
        resizeRoutine?.Stop();
        if (IsBlurred && Object.IsActive) resizeRoutine = StartRoutine(Refresh());

        IEnumerator Refresh()
        {
            yield return Wait.RealSeconds(ResizeDelay);
            UpdateBlurredImage();
        }
    }

    /// <summary>Captures a new blurred image of the background.</summary>
    private void UpdateBlurredImage()
    {
        float alpha = blurredPicture.Alpha;
        blurredPicture.Alpha = 0;
        blurredImage?.Dispose();
        blurredImage = Stage.Renderer.Snapshot(BlurScale, BlurRadius * Canvas.PixelsPerUnit, layer => layer == canvas);
        blurredPicture.Alpha = alpha;
        blurredPicture.Redraw();
    }

    /// <summary>Moves the blurred image horizontally.</summary>
    /// <param name="targetOffset">Distance to the left of its original position, in units of the 1920 by 1080 drawing.</param>
    /// <param name="seconds">Duration of the movement.</param>
    private void MoveBlurredPicture(float targetOffset, float seconds)
    {
        offsetTween?.Stop();
        offsetTween = this.Tween(offset, targetOffset, seconds, currentOffset =>
        {
            offset = currentOffset;
            PlaceBlurredPicture();
        });
    }

    private void PlaceBlurredPicture()
    {
        float canvasOffset = offset * PaperBackground.GetScale(canvas.Rect.Size);
        blurredPicture.Rect.Stretch(left: -canvasOffset, right: canvasOffset - MaxOffset);
    }

    /// <summary>Scales the blurred image up to the window. Its right edge is stretched to fill the extra width of the element.</summary>
    private void DrawBlurredImage(SKCanvas canvas, Vector2 size, object? _)
    {
        if (blurredImage is null) return;
        var scale = SKMatrix.CreateScale((size.X - MaxOffset) / blurredImage.Width, size.Y / blurredImage.Height);
        using var shader = blurredImage.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKFilterMode.Linear), scale);
        using var paint = new SKPaint { Shader = shader };
        canvas.DrawRect(0, 0, size.X, size.Y, paint);
    }
}
