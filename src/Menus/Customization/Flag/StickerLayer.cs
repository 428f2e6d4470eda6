using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Customization;

/// <summary>
/// Draws the stationary stickers in the flag editor as a single image. The image is rendered on another thread, because many stickers take
/// longer than a frame. Until it is ready, the previous image stays visible, and stickers missing from it are drawn individually.
/// </summary>
internal sealed class StickerLayer : Graphic
{
    /// <summary>The stickers contained in <see cref="picture"/>.</summary>
    private HashSet<StickerPositionData> paintedStickers = [];

    private SKImage? picture;

    /// <summary>The image being rendered, with its stickers and its size in pixels, or null.</summary>
    private (StickerPositionData[] Stickers, Vector2 Size, Task<SKImage> Picture)? pendingPicture;

    /// <summary>The stickers that the next image should contain.</summary>
    private StickerPositionData[] requestedStickers = [];

    /// <summary>Size of <see cref="picture"/>, in pixels.</summary>
    private Vector2 paintedSize;

    protected override object? AppearanceKey => picture ?? (object)"";

    /// <summary>Whether rendering has finished. False while a new image is in progress.</summary>
    public bool IsReady => pendingPicture is null;

    /// <summary>Whether a sticker is in the current image.</summary>
    public bool Contains(StickerPositionData sticker) => paintedStickers.Contains(sticker);

    /// <summary>Sets the stickers that the image should contain. Call <see cref="Refresh"/> to start rendering.</summary>
    public void SetStickers(IEnumerable<StickerPositionData> stickers) => requestedStickers = [.. stickers];

    /// <summary>
    /// Shows the new image if it is ready. Then starts rendering another if the stickers or their size on the screen have changed.
    /// </summary>
    public void Refresh()
    {
        if (pendingPicture is { Picture.IsCompleted: true } done)
        {
            picture?.Dispose();
            picture = done.Picture.Result;
            paintedStickers = [.. done.Stickers];
            paintedSize = done.Size;
            pendingPicture = null;
        }

        float pixelsPerUnit = Vector2.Distance(Canvas.ToPixels(Rect.ToWorld(default)), Canvas.ToPixels(Rect.ToWorld(Vector3.UnitX)));
        var size = new Vector2(MathF.Ceiling(FlagCloth.Width * pixelsPerUnit), MathF.Ceiling(FlagCloth.Height * pixelsPerUnit));
        if (pendingPicture is not null || (size == paintedSize && paintedStickers.SetEquals(requestedStickers))) return;
        if (requestedStickers.Length == 0)
        {
            picture?.Dispose();
            picture = null;
            paintedStickers = [];
            paintedSize = size;
            return;
        }

        var stickers = requestedStickers.Select(FlagPicture.GetPaintData).ToArray();
        pendingPicture = (requestedStickers, size, Task.Run(() => Flag.Paint(PaperWorld.Camp, (int)size.X, (int)size.Y, null, stickers)));
    }

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (picture is null) return;
        canvas.Save();

        // If the image has the right size, draw it pixel for pixel, which is sharpest and fastest.
        var corner = canvas.TotalMatrix.MapPoint(default);
        bool hasRightSize = MathF.Abs(canvas.TotalMatrix.ScaleX * size.X - picture.Width) < 1.5f;
        if (hasRightSize) canvas.SetMatrix(SKMatrix.CreateTranslation(MathF.Round(corner.X), MathF.Round(corner.Y)));
        else canvas.Scale(size.X / picture.Width, size.Y / picture.Height);
        canvas.DrawImage(picture, 0, 0, new SKSamplingOptions(SKFilterMode.Linear));
        canvas.Restore();
    }

    protected override void OnDestroyed() => picture?.Dispose();
}
