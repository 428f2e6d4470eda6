using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using SkiaSharp;

namespace Kelthorn.Customization;

/// <summary>Round the chosen sticker. The handle on one of its corners turns and stretches it.</summary>
internal sealed class StickerFrame : Component, IDraggable
{
    /// <summary>Where the handle may be, from the upper left corner of the cloth: nothing else lies there.</summary>
    private static readonly SKRect free = new(-80, -60, 990, 870);

    /// <summary>Of half of the frame.</summary>
    private const float FartherPart = 0.65f;

    private readonly Sketch outline;
    private readonly Button handle;
    private StickerPositionData sticker;
    private int corner;
    private bool isDragged;

    /// <summary>From where it is held to the middle of the handle, on the cloth.</summary>
    private Vector2 grab;

    private StickerFrame(Sketch outline, Button handle, RectTransform farther) => (this.outline, this.handle, PullTarget) = (outline, handle, farther);

    /// <summary>The player turns and stretches the sticker; it was let go.</summary>
    public event Action<StickerPositionData>? Changed;

    /// <inheritdoc cref="Changed"/>
    public event Action? Released;

    /// <summary>Keys turn and stretch it.</summary>
    public bool IsHeldByKeys { get; set; }

    /// <summary>A place to which the handle could be pulled, so that the sticker grows.</summary>
    public RectTransform PullTarget { get; }

    /// <param name="parent">Measures as the cloth does.</param>
    public static StickerFrame Build(PageMaker make, RectTransform parent)
    {
        StickerFrame? frame = null;
        var outline = new SceneObject("Frame", parent).Add(new Sketch { Drawer = (canvas, size) => DrawOutline(canvas, size), State = static () => "", Overhang = 12 });
        outline.Rect.Anchor(0, 1);
        var button = new Button { IsNavigable = false };
        var card = make.Paper.Paint(
            parent, "Handle", () => (button.State, frame!.IsHeldByKeys), static (p, s, now) => FlagCloth.DrawHandle(p, new(s.X / 2, s.Y / 2), now.State, now.IsHeldByKeys),
            "sticker handle", overhang: 30);
        card.IsTarget = true;
        card.Rect.Anchor(0, 1).SizeDelta = new(FlagCloth.HandleSize);
        card.Object.Add(button);
        return frame = card.Object.Add(new StickerFrame(outline, button, new SceneObject("Farther", parent).Rect.Anchor(0, 1)));
    }

    public void Show(StickerPositionData? chosen, bool hasOutline)
    {
        outline.Object.SetActive(chosen is not null && hasOutline);
        handle.Object.SetActive(chosen is not null);
        if (chosen is not { } shown) return;
        sticker = shown;
        float half = Half(shown);
        outline.Rect.AnchoredPosition = new(shown.PosX * FlagCloth.Width, -shown.PosY * FlagCloth.Height);
        outline.Rect.SizeDelta = new(2 * half);
        outline.Rect.LocalAngle = -shown.Angle;
        if (!isDragged) corner = Math.Max(0, Enumerable.Range(0, 4).ToList().FindIndex(i => free.Contains(CornerAt(i))));
        var at = CornerAt(corner);
        handle.Rect.AnchoredPosition = new(at.X, -at.Y);
        // To the side: below the cloth lies the basket.
        PullTarget.AnchoredPosition = handle.Rect.AnchoredPosition + new Vector2(handle.Rect.AnchoredPosition.X < outline.Rect.AnchoredPosition.X ? -1 : 1, 0) * FartherPart * half;
    }

    public void OnDragPossible(PointerEvent pointer) => pointer.HasThreshold = false;

    public void OnBeginDrag(PointerEvent pointer)
    {
        isDragged = pointer.Button == 0;
        grab = handle.Rect.AnchoredPosition * new Vector2(1, -1) - Find(pointer.PressPosition);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (!isDragged) return;
        var way = Find(pointer.Position) + grab - sticker.Position * new Vector2(FlagCloth.Width, FlagCloth.Height);
        float angle = MathF.Atan2(way.Y, way.X) * 180 / MathF.PI - 45 - 90 * corner;
        Changed?.Invoke(sticker with { Angle = MathF.IEEERemainder(angle, 360), Radius = way.Length() / MathF.Sqrt(2) / FlagCloth.FrameRoom / FlagCloth.Height });
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (!isDragged) return;
        isDragged = false;
        Released?.Invoke();
    }

    protected override void OnDisabled() => isDragged = false;

    private static float Half(StickerPositionData sticker) => sticker.Radius * FlagCloth.Height * FlagCloth.FrameRoom;

    private static void DrawOutline(SKCanvas canvas, Vector2 size)
    {
        using var paper = new Paper(canvas, PaperWorld.Camp);
        FlagCloth.DrawFrame(paper, new(0, 0, size.X, size.Y));
    }

    /// <summary>Of a point of the screen, on the cloth.</summary>
    private Vector2 Find(Vector2 pixels)
    {
        var cloth = (RectTransform)handle.Rect.Parent!;
        return StickerEditorWindow.ToCloth(Canvas.ToLocal(cloth, pixels), cloth);
    }

    /// <param name="which">0 is the lower right one of a sticker that stands upright, the others follow clockwise.</param>
    private SKPoint CornerAt(int which)
    {
        var (sin, cos) = MathF.SinCos((sticker.Angle + 45 + 90 * which) * MathF.PI / 180);
        float far = Half(sticker) * MathF.Sqrt(2);
        return new(sticker.PosX * FlagCloth.Width + cos * far, sticker.PosY * FlagCloth.Height + sin * far);
    }
}
