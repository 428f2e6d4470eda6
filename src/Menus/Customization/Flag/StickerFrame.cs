using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using SkiaSharp;

namespace Kelthorn.Customization;

/// <summary>
/// The frame around the selected sticker. The player drags the handle on one of its corners to rotate and scale the sticker.
/// </summary>
internal sealed class StickerFrame : Component, IDraggable
{
    /// <summary>
    /// Area in which the handle doesn't cover other controls, in canvas units from the top left corner of the flag; y points down.
    /// </summary>
    private static readonly SKRect handleArea = new(-80, -60, 990, 870);

    /// <summary>Distance from the handle to <see cref="PullTarget"/>, as a fraction of half the frame's width.</summary>
    private const float PullFraction = 0.65f;

    private readonly Sketch outline;
    private readonly Button handle;
    private StickerPositionData sticker;

    /// <summary>Index of the corner with the handle, in the order of <see cref="CornerAt"/>.</summary>
    private int handleCorner;

    private bool isDragged;

    /// <summary>Offset from the pointer to the centre of the handle, in canvas units; y points down.</summary>
    private Vector2 grabOffset;

    private StickerFrame(Sketch outline, Button handle, RectTransform pullTarget) =>
        (this.outline, this.handle, PullTarget) = (outline, handle, pullTarget);

    /// <summary>Raised while the player drags the handle. The argument is the sticker with its new angle and radius.</summary>
    public event Action<StickerPositionData>? Changed;

    /// <summary>Raised when the player lets go of the handle.</summary>
    public event Action? Released;

    /// <summary>Whether the player is rotating and scaling the sticker with keys. If so, the handle is highlighted.</summary>
    public bool IsHeldByKeys { get; set; }

    /// <summary>Position to which the tutorial tells the player to drag the handle, to enlarge the sticker.</summary>
    public RectTransform PullTarget { get; }

    /// <summary>Creates the frame. The parent must have the same position and size as the flag's cloth.</summary>
    public static StickerFrame Build(PageMaker make, RectTransform parent)
    {
        StickerFrame? frame = null;
        var outline = new SceneObject("Frame", parent).Add(
            new Sketch { Drawer = (canvas, size) => DrawOutline(canvas, size), State = static () => "", Overhang = 12 });
        outline.Rect.Anchor(0, 1);
        var button = new Button { IsNavigable = false };

        var card = make.Paper.Paint(
            parent, "Handle", () => (button.State, frame!.IsHeldByKeys),
            static (p, s, now) => FlagCloth.DrawHandle(p, new(s.X / 2, s.Y / 2), now.State, now.IsHeldByKeys), "sticker handle", overhang: 30);
        card.IsPointerTarget = true;
        card.Rect.Anchor(0, 1).SizeDelta = new(FlagCloth.HandleSize);
        card.Object.Add(button);
        return frame = card.Object.Add(new StickerFrame(outline, button, new SceneObject("Farther", parent).Rect.Anchor(0, 1)));
    }

    /// <summary>Places the frame around a sticker.</summary>
    /// <param name="selected">The selected sticker, or null to hide the frame.</param>
    /// <param name="hasOutline">Whether to draw the outline. Otherwise only the handle is visible.</param>
    public void Show(StickerPositionData? selected, bool hasOutline)
    {
        outline.Object.SetActive(selected is not null && hasOutline);
        handle.Object.SetActive(selected is not null);
        if (selected is not { } placement) return;

        sticker = placement;
        float half = HalfWidth(placement);
        outline.Rect.AnchoredPosition = new(placement.PosX * FlagCloth.Width, -placement.PosY * FlagCloth.Height);
        outline.Rect.SizeDelta = new(2 * half);
        outline.Rect.LocalAngle = -placement.Angle;

        if (!isDragged)
        {
            int freeCorner = Enumerable.Range(0, 4).ToList().FindIndex(i => handleArea.Contains(CornerAt(i)));
            handleCorner = Math.Max(0, freeCorner);
        }
        var position = CornerAt(handleCorner);
        handle.Rect.AnchoredPosition = new(position.X, -position.Y);

        // Put the target beside the handle, because the button that clears the flag is below the cloth.
        float direction = handle.Rect.AnchoredPosition.X < outline.Rect.AnchoredPosition.X ? -1 : 1;
        PullTarget.AnchoredPosition = handle.Rect.AnchoredPosition + new Vector2(direction, 0) * PullFraction * half;
    }

    public void OnDragPossible(PointerEvent pointer) => pointer.HasDragThreshold = false;

    public void OnBeginDrag(PointerEvent pointer)
    {
        isDragged = pointer.Button == 0;
        grabOffset = handle.Rect.AnchoredPosition * new Vector2(1, -1) - FromPixels(pointer.PressPosition);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (!isDragged) return;
        var offset = FromPixels(pointer.Position) + grabOffset - sticker.Position * new Vector2(FlagCloth.Width, FlagCloth.Height);
        float angle = MathF.Atan2(offset.Y, offset.X) * 180 / MathF.PI - 45 - 90 * handleCorner;
        float radius = offset.Length() / MathF.Sqrt(2) / FlagCloth.FrameScale / FlagCloth.Height;
        Changed?.Invoke(sticker with { Angle = MathF.IEEERemainder(angle, 360), Radius = radius });
    }

    public void OnEndDrag(PointerEvent pointer) => Release();

    /// <summary>Ends the drag of the handle, if there is one, as if the player had let go of it.</summary>
    public void Release()
    {
        if (!isDragged) return;
        isDragged = false;
        Released?.Invoke();
    }

    protected override void OnDisabled() => isDragged = false;

    /// <summary>Returns half the width of the frame around a sticker, in canvas units.</summary>
    private static float HalfWidth(StickerPositionData sticker) => sticker.Radius * FlagCloth.Height * FlagCloth.FrameScale;

    private static void DrawOutline(SKCanvas canvas, Vector2 size)
    {
        using var paper = new Paper(canvas, PaperWorld.Camp);
        FlagCloth.DrawFrame(paper, new(0, 0, size.X, size.Y));
    }

    /// <summary>Converts screen pixels to an offset from the top left corner of the flag, in canvas units; y points down.</summary>
    private Vector2 FromPixels(Vector2 pixels)
    {
        var cloth = (RectTransform)handle.Rect.Parent!;
        return StickerEditorWindow.ToTopLeftOffset(Canvas.ToLocal(cloth, pixels), cloth);
    }

    /// <summary>Returns a corner of the frame as an offset from the top left corner of the flag, in canvas units; y points down.</summary>
    /// <param name="index">
    /// Index of the corner. For an upright sticker, 0 is the bottom right corner, and the others follow clockwise.
    /// </param>
    private SKPoint CornerAt(int index)
    {
        var (sin, cos) = MathF.SinCos((sticker.Angle + 45 + 90 * index) * MathF.PI / 180);
        float distance = HalfWidth(sticker) * MathF.Sqrt(2);
        return new(sticker.PosX * FlagCloth.Width + cos * distance, sticker.PosY * FlagCloth.Height + sin * distance);
    }
}
