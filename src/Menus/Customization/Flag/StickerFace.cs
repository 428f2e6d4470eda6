using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Customization;

/// <summary>
/// Graphic of a single sticker in the flag editor. Handles hit tests, and draws the sticker unless the <see cref="StickerLayer"/> or the
/// <see cref="StickerHand"/> does.
/// </summary>
internal sealed class StickerFace : Graphic
{
    private Item? item;

    public StickerFace()
    {
        IsPointerTarget = true;
        Overhang = 40;
    }

    public StickerPositionData Placement
    {
        get;
        set
        {
            field = value;
            item = FlagPicture.GetDrawing(value.Type);
            float size = 2 * value.Radius * FlagCloth.Height * FlagCloth.FrameScale;
            Rect.Anchor(0, 1).AnchoredPosition = new(value.PosX * FlagCloth.Width, -value.PosY * FlagCloth.Height);
            Rect.SizeDelta = new(size);
            Rect.LocalAngle = -value.Angle;
        }
    }

    /// <summary>Whether this graphic draws the sticker. It reacts to the pointer either way.</summary>
    public bool IsDrawn { get; set; }

    /// <summary>How far the sticker is raised above the flag, from 0 (flat) to 1 (in the player's hand).</summary>
    public float Lift { get; set; }

    protected override object? AppearanceKey => IsDrawn ? (Placement, Lift) : "";

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (!IsDrawn || item is null) return;
        canvas.Translate(size.X / 2, size.Y / 2);
        canvas.RotateDegrees(-Placement.Angle);
        canvas.ClipRect(SKRect.Create(-Placement.PosX * FlagCloth.Width, -Placement.PosY * FlagCloth.Height, FlagCloth.Width, FlagCloth.Height));
        using var paper = new Paper(canvas, PaperWorld.Camp);
        Sticker.Draw(paper, item, default, HalfWidth * (1 + StickerHand.Growth * Lift), Placement.Angle, Lift);
    }

    protected override bool IsHit(Vector2 local)
    {
        if (!Rect.Contains(local) || item is null) return false;

        var (sin, cos) = MathF.SinCos(Placement.Angle * MathF.PI / 180);
        var offset = new Vector2(cos * local.X + sin * local.Y, sin * local.X - cos * local.Y); // on the cloth, y points down
        var position = Placement.Position + offset / new Vector2(FlagCloth.Width, FlagCloth.Height);
        return StickerEditorWindow.IsOnCloth(position) && Sticker.Covers(item, new(local.X / HalfWidth, -local.Y / HalfWidth));
    }

    /// <summary>Half the sticker's width, in canvas units.</summary>
    private float HalfWidth => Placement.Radius * FlagCloth.Height;
}
