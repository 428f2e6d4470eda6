using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Progression;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>What lies behind the menus: one picture at a time, which can be blurred to bring forward what stands before it.</summary>
public sealed class UIBackground : SingleBehaviour<UIBackground>
{
    private const int Order = -10;
    private const float FadeSeconds = 1 / 3f, BlurScale = 1 / 6f, Blur = 16;

    /// <summary>How far the blurred picture can move to the left; it is so much wider than the window.</summary>
    private const float MaxOffset = 600;

    private readonly Dictionary<BackgroundKind, Graphic> backgrounds = [];
    private IReadOnlyList<EnvironmentObject> surroundings = [];
    private Canvas canvas = null!;
    private Painting blurred = null!;
    private Tween? moving;
    private float aside;
    private SKImage? taken;

    public BackgroundKind Current { get; private set; }

    public bool IsBlurred { get; private set; }

    public static void Create() => Canvas.Create(nameof(UIBackground), order: Order).Object.Add<UIBackground>();

    /// <summary>Shows another picture, at once and sharp.</summary>
    public void SetBackground(BackgroundKind kind)
    {
        backgrounds.GetValueOrDefault(Current)?.Object.SetActive(false);
        Current = kind;
        if (!backgrounds.TryGetValue(kind, out var background)) backgrounds[kind] = background = Make(kind);
        background.Object.SetActive(true);
        foreach (var it in surroundings) it.Object.SetActive(!it.CampOnly || kind == BackgroundKind.Camp);
        UIManager.I.World = WorldOf(background);
        IsBlurred = false;
        blurred.FadeTo(0, 0);
    }

    /// <summary>Gives the background of the arenas the paper of another world.</summary>
    public void SetArenaWorld(PaperWorld world)
    {
        ((WorldBackground)backgrounds[BackgroundKind.Arena]).World = world;
        if (Current == BackgroundKind.Arena) UIManager.I.World = world;
    }

    /// <summary>Lights the vault of the chests as one of them does.</summary>
    /// <param name="painter">The same one each time for the same picture.</param>
    public void SetVault(Action<Paper> painter) => ((WorldBackground)backgrounds[BackgroundKind.ChestScreen]).Painter = painter;

    /// <summary>Moves the workshop's lamp, and with it all that stands round its light.</summary>
    /// <param name="lamp">On the drawing; null where it hangs by itself.</param>
    public void SetLamp(SKPoint? lamp = null) => ((WorldBackground)backgrounds[BackgroundKind.Garage]).Painter = lamp is { } at ? p => Rooms.Workshop(p, at) : DrawWorkshop;

    /// <param name="on">Or sharp.</param>
    /// <param name="aside">How far it moves to the left, on the drawing.</param>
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
        if (kind == BackgroundKind.Camp) new SceneObject("Fire", ground.Rect).Add(new Sketch { Drawer = DrawFire }).Object.Add<PaperFrame>();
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

    private void TakeBlur()
    {
        float alpha = blurred.Alpha;
        blurred.Alpha = 0;
        taken?.Dispose();
        taken = Stage.Renderer.Snapshot(BlurScale, Blur * Canvas.PixelsPerUnit, layer => layer == canvas);
        blurred.Alpha = alpha;
        blurred.Redraw();
    }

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

    /// <summary>Once, and then it is only copied in every frame. Beyond its right edge it goes on as it ends there.</summary>
    private void Enlarge(SKCanvas canvas, Vector2 size, object? _)
    {
        if (taken is null) return;
        var scale = SKMatrix.CreateScale((size.X - MaxOffset) / taken.Width, size.Y / taken.Height);
        using var picture = taken.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKFilterMode.Linear), scale);
        using var paint = new SKPaint { Shader = picture };
        canvas.DrawRect(0, 0, size.X, size.Y, paint);
    }
}
