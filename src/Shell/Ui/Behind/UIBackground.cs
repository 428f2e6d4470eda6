using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Progression;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>The background of the menus. It shows one picture at a time, and can blur it so that the elements in front stand out.</summary>
public sealed class UIBackground : SingleBehaviour<UIBackground>
{
    private const int Order = -10;
    private const float FadeSeconds = 1 / 3f;

    /// <summary>Size of the blurred image, relative to the screen.</summary>
    private const float BlurScale = 1 / 6f;

    /// <summary>Blur radius, in canvas units.</summary>
    private const float Blur = 16;

    /// <summary>
    /// How far the blurred picture can move to the left, in canvas units. The picture is wider than the window by this distance.
    /// </summary>
    private const float MaxOffset = 600;

    private readonly Dictionary<BackgroundKind, Graphic> backgrounds = [];

    /// <summary>Effects of the current season, in front of the picture.</summary>
    private IReadOnlyList<EnvironmentObject> surroundings = [];

    private Canvas canvas = null!;

    /// <summary>Element that shows the blurred image in front of the sharp picture.</summary>
    private Painting blurred = null!;

    private Tween? moving;

    /// <summary>How far the blurred picture has moved to the left, in units of the drawing.</summary>
    private float aside;

    private SKImage? taken;

    public BackgroundKind Current { get; private set; }

    public bool IsBlurred { get; private set; }

    public static void Create() => Canvas.Create(nameof(UIBackground), order: Order).Object.Add<UIBackground>();

    /// <summary>Switches to another picture immediately, without blur.</summary>
    public void SetBackground(BackgroundKind kind)
    {
        backgrounds.GetValueOrDefault(Current)?.Object.SetActive(false);
        Current = kind;
        if (!backgrounds.TryGetValue(kind, out var background)) backgrounds[kind] = background = Make(kind);

        background.Object.SetActive(true);
        foreach (var effect in surroundings) effect.Object.SetActive(!effect.CampOnly || kind == BackgroundKind.Camp);
        UIManager.I.World = WorldOf(background);

        IsBlurred = false;
        blurred.FadeTo(0, 0);
    }

    /// <summary>
    /// Shows the arena background in the colours of another world. Only call this once the arena background has been shown.
    /// </summary>
    public void SetArenaWorld(PaperWorld world)
    {
        ((WorldBackground)backgrounds[BackgroundKind.Arena]).World = world;
        if (Current == BackgroundKind.Arena) UIManager.I.World = world;
    }

    /// <summary>Changes the drawing of the chest background. Only call this once the chest background has been shown.</summary>
    /// <param name="painter">
    /// Paints the background. Passing another callback repaints it, so reuse the callback while the drawing stays the same.
    /// </param>
    public void SetVault(Action<Paper> painter) => ((WorldBackground)backgrounds[BackgroundKind.ChestScreen]).Painter = painter;

    /// <summary>
    /// Moves the lamp in the workshop, and the moss around it. Only call this once the workshop background has been shown.
    /// </summary>
    /// <param name="lamp">Position in units of the drawing, or null for the default position.</param>
    public void SetLamp(SKPoint? lamp = null) =>
        ((WorldBackground)backgrounds[BackgroundKind.Garage]).Painter = lamp is { } at ? p => Rooms.Workshop(p, at) : DrawWorkshop;

    /// <summary>Fades between the sharp and the blurred picture.</summary>
    /// <param name="on">Whether to blur the picture.</param>
    /// <param name="aside">How far to move the blurred picture to the left, in units of the drawing.</param>
    public void SetBlurred(bool on, float aside = 0)
    {
        if (on) MoveAside(aside, IsBlurred ? FadeSeconds : 0);
        if (on == IsBlurred) return;

        IsBlurred = on;
        if (on) TakeBlur();
        blurred.FadeTo(on ? 1 : 0, FadeSeconds, Ease.Linear);
    }

    protected override void Construct()
    {
        canvas = Object.Get<Canvas>()!;
        surroundings = EnvironmentObject.Build(Transform);
        blurred = new SceneObject("Blurred", Transform).Add(new Painting { Painter = Enlarge, Overhang = 0, Alpha = 0 });
        MoveAside(0, 0);
        SetBackground(BackgroundKind.Camp);
    }

    protected override void CleanUp() => taken?.Dispose();

    private static PaperWorld WorldOf(Graphic background) => background is WorldBackground arena ? arena.World : ((PaperBackground)background).World;

    private Graphic Make(BackgroundKind kind)
    {
        var (world, picture) = PictureOf(kind);
        var place = new SceneObject(kind.ToString(), Transform);
        Graphic ground = kind is BackgroundKind.Arena or BackgroundKind.ChestScreen or BackgroundKind.Garage
            ? place.Add(new WorldBackground { World = world, Painter = picture })
            : place.Add(new PaperBackground { World = world, Painter = picture });
        ground.Rect.Stretch();
        ground.Transform.SendToBack();
        if (kind == BackgroundKind.Camp)
            new SceneObject("Fire", ground.Rect).Add(new Sketch { Drawer = DrawFire }).Object.Add<PaperFrame>();
        return ground;
    }

    private static (PaperWorld World, Action<Paper> Picture) PictureOf(BackgroundKind kind) => kind switch
    {
        BackgroundKind.Camp => (PaperWorld.Camp, Festival.GroundOf(EnvironmentManager.Current.BackgroundImageCamp)),
        BackgroundKind.Arena => (PaperWorld.Castle, Scenery.Edges),
        BackgroundKind.Garage => (PaperWorld.Swamp, DrawWorkshop),
        BackgroundKind.Shop => (PaperWorld.Castle, Rooms.Market),
        BackgroundKind.ChestScreen => (PaperWorld.Castle, static p => Vault.Draw(p, new(330, 600), 0.9f, 0, 1, 920)),
        _ => throw new UnsupportedValueException(kind),
    };

    private static void DrawWorkshop(Paper p) => Rooms.Workshop(p, new(730, 590));

    private static void DrawFire(SKCanvas canvas, Vector2 _)
    {
        using var paper = new Paper(canvas, PaperWorld.Camp);
        Camp.Fire(paper, Time.Now);
    }

    /// <summary>Takes a new blurred image of the background.</summary>
    private void TakeBlur()
    {
        float alpha = blurred.Alpha;
        blurred.Alpha = 0;
        taken?.Dispose();
        taken = Stage.Renderer.Snapshot(BlurScale, Blur * Canvas.PixelsPerUnit, layer => layer == canvas);
        blurred.Alpha = alpha;
        blurred.Redraw();
    }

    /// <summary>Moves the blurred picture to the left.</summary>
    /// <param name="to">Distance from its original position, in units of the drawing.</param>
    /// <param name="seconds">Duration of the movement.</param>
    private void MoveAside(float to, float seconds)
    {
        moving?.Stop();
        moving = this.Tween(aside, to, seconds, now =>
        {
            aside = now;
            float way = now * PaperBackground.ScaleIn(canvas.Rect.Size);
            blurred.Rect.Stretch(left: -way, right: way - MaxOffset);
        });
    }

    /// <summary>Scales the blurred image up to the window. Its right edge is stretched to fill the extra width of the element.</summary>
    private void Enlarge(SKCanvas canvas, Vector2 size, object? _)
    {
        if (taken is null) return;
        var scale = SKMatrix.CreateScale((size.X - MaxOffset) / taken.Width, size.Y / taken.Height);
        using var picture = taken.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKFilterMode.Linear), scale);
        using var paint = new SKPaint { Shader = picture };
        canvas.DrawRect(0, 0, size.X, size.Y, paint);
    }
}
