using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Customization;

/// <summary>
/// All stickers that lie still on the large cloth, as one picture. Another thread paints it, since many stickers take longer than a frame. Until it is there the
/// former one is shown, and what that lacks is drawn live.
/// </summary>
internal sealed class StickerLayer : Graphic
{
    private HashSet<StickerPositionData> held = [];
    private SKImage? shown;
    private (StickerPositionData[] Stickers, Vector2 Size, Task<SKImage> Picture)? coming;
    private StickerPositionData[] wanted = [];
    private Vector2 paintedSize;

    protected override object? Look => shown ?? (object)"";

    public bool IsReady => coming is null;

    /// <summary>Whether this sticker is in the picture.</summary>
    public bool Holds(StickerPositionData sticker) => held.Contains(sticker);

    public void Keep(IEnumerable<StickerPositionData> still) => wanted = [.. still];

    /// <summary>Takes over what is painted, and has painted what is wanted now.</summary>
    public void Refresh()
    {
        if (coming is { Picture.IsCompleted: true } done)
        {
            shown?.Dispose();
            (shown, held, paintedSize, coming) = (done.Picture.Result, [.. done.Stickers], done.Size, null);
        }
        float pixels = Vector2.Distance(Canvas.ToPixels(Rect.ToWorld(default)), Canvas.ToPixels(Rect.ToWorld(Vector3.UnitX)));
        var size = new Vector2(MathF.Ceiling(FlagCloth.Width * pixels), MathF.Ceiling(FlagCloth.Height * pixels));
        if (coming is not null || (size == paintedSize && held.SetEquals(wanted))) return;
        if (wanted.Length == 0)
        {
            shown?.Dispose();
            (shown, held, paintedSize) = (null, [], size);
            return;
        }
        var stickers = wanted.Select(FlagPicture.Describe).ToArray();
        coming = (wanted, size, Task.Run(() => Flag.Paint(PaperWorld.Camp, (int)size.X, (int)size.Y, null, stickers)));
    }

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (shown is null) return;
        canvas.Save();
        // Pixel on pixel: sharp, and the cheapest way to draw an image.
        var corner = canvas.TotalMatrix.MapPoint(default);
        if (MathF.Abs(canvas.TotalMatrix.ScaleX * size.X - shown.Width) < 1.5f)
            canvas.SetMatrix(SKMatrix.CreateTranslation(MathF.Round(corner.X), MathF.Round(corner.Y)));
        else canvas.Scale(size.X / shown.Width, size.Y / shown.Height);
        canvas.DrawImage(shown, 0, 0, new SKSamplingOptions(SKFilterMode.Linear));
        canvas.Restore();
    }

    protected override void OnDestroyed() => shown?.Dispose();
}
