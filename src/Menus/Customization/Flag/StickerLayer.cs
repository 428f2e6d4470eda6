using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Customization;

/// <summary>
/// A single picture of all stickers on the large cloth that aren't moving. Another thread paints the picture, because many stickers take
/// longer than a frame. Meanwhile the previous picture stays visible, and stickers that are missing from it draw themselves.
/// </summary>
internal sealed class StickerLayer : Graphic
{
    /// <summary>The stickers in <see cref="shown"/>.</summary>
    private HashSet<StickerPositionData> held = [];

    private SKImage? shown;

    /// <summary>The picture that is being painted, or null.</summary>
    private (StickerPositionData[] Stickers, Vector2 Size, Task<SKImage> Picture)? coming;

    /// <summary>The stickers that the next picture should contain.</summary>
    private StickerPositionData[] wanted = [];

    /// <summary>Size of <see cref="shown"/>, in pixels.</summary>
    private Vector2 paintedSize;

    protected override object? Look => shown ?? (object)"";

    /// <summary>Whether no new picture is being painted.</summary>
    public bool IsReady => coming is null;

    /// <summary>Whether a sticker is in the current picture.</summary>
    public bool Holds(StickerPositionData sticker) => held.Contains(sticker);

    /// <summary>Sets the stickers that the picture should contain. Call <see cref="Refresh"/> to start painting.</summary>
    public void Keep(IEnumerable<StickerPositionData> still) => wanted = [.. still];

    /// <summary>
    /// Shows the new picture if it is finished. Then starts to paint another if the stickers or the size on the screen have changed.
    /// </summary>
    public void Refresh()
    {
        if (coming is { Picture.IsCompleted: true } done)
        {
            shown?.Dispose();
            shown = done.Picture.Result;
            held = [.. done.Stickers];
            paintedSize = done.Size;
            coming = null;
        }

        float pixelsPerUnit = Vector2.Distance(Canvas.ToPixels(Rect.ToWorld(default)), Canvas.ToPixels(Rect.ToWorld(Vector3.UnitX)));
        var size = new Vector2(MathF.Ceiling(FlagCloth.Width * pixelsPerUnit), MathF.Ceiling(FlagCloth.Height * pixelsPerUnit));
        if (coming is not null || (size == paintedSize && held.SetEquals(wanted))) return;
        if (wanted.Length == 0)
        {
            shown?.Dispose();
            shown = null;
            held = [];
            paintedSize = size;
            return;
        }

        var stickers = wanted.Select(FlagPicture.Describe).ToArray();
        coming = (wanted, size, Task.Run(() => Flag.Paint(PaperWorld.Camp, (int)size.X, (int)size.Y, null, stickers)));
    }

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (shown is null) return;
        canvas.Save();

        // If the image has the right size, draw it pixel for pixel. This is sharp and the fastest way.
        var corner = canvas.TotalMatrix.MapPoint(default);
        bool hasRightSize = MathF.Abs(canvas.TotalMatrix.ScaleX * size.X - shown.Width) < 1.5f;
        if (hasRightSize) canvas.SetMatrix(SKMatrix.CreateTranslation(MathF.Round(corner.X), MathF.Round(corner.Y)));
        else canvas.Scale(size.X / shown.Width, size.Y / shown.Height);
        canvas.DrawImage(shown, 0, 0, new SKSamplingOptions(SKFilterMode.Linear));
        canvas.Restore();
    }

    protected override void OnDestroyed() => shown?.Dispose();
}
