using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Customization;

/// <summary>
/// Renders the flag image every frame while the topmost sticker moves. Rendering all stickers would take longer than a frame, so those
/// below the topmost are rendered only once, on another thread.
/// </summary>
internal sealed class FlagPainter
{
    private StickerPositionData[] lowerStickers = [];
    private Task<SKImage>? lowerStickersTask;

    /// <summary>Returns an image of the flag, or null while the stickers below the topmost one are still being rendered.</summary>
    /// <param name="layout">Stickers on the flag, from bottom to top.</param>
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
