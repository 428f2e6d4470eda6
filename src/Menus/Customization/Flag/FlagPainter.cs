using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Customization;

/// <summary>
/// Paints the flag every frame while its topmost sticker moves. Painting a full flag takes longer than a frame, so the other stickers are
/// painted only once, on another thread.
/// </summary>
internal sealed class FlagPainter
{
    private StickerPositionData[] lowerStickers = [];
    private Task<SKImage>? lowerStickersTask;

    /// <summary>Returns a picture of the flag, or null while the stickers below the topmost one are still being painted.</summary>
    /// <param name="layout">The stickers in painting order. The last one is on top.</param>
    public SKImage? TryPaint(IReadOnlyList<StickerPositionData> layout)
    {
        StickerPositionData[] newLowerStickers = [.. layout.SkipLast(1)];
        if (lowerStickersTask is null || !newLowerStickers.AsSpan().SequenceEqual(lowerStickers))
        {
            lowerStickers = newLowerStickers;
            var stickers = newLowerStickers.Select(FlagPicture.GetPaintData).ToArray();
            lowerStickersTask = Task.Run(() => Flag.Paint(PaperWorld.Camp, stickers));
        }
        if (!lowerStickersTask.IsCompleted) return null;

        var topmostSticker = layout.TakeLast(1).Select(FlagPicture.GetPaintData);
        return Flag.Paint(PaperWorld.Camp, FlagPicture.Size, FlagPicture.Size, lowerStickersTask.Result, topmostSticker);
    }
}
