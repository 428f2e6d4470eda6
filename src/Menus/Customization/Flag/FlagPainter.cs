using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Customization;

/// <summary>
/// Paints the flag every frame while its topmost sticker moves. A full flag takes longer than a frame, so the stickers below are painted
/// only once, on another thread.
/// </summary>
internal sealed class FlagPainter
{
    private StickerPositionData[] below = [];
    private Task<SKImage>? painting;

    /// <summary>Returns a picture of the flag, or null while the stickers below the topmost one are still being painted.</summary>
    /// <param name="layout">The stickers in painting order. The last one is on top.</param>
    public SKImage? TryPaint(IReadOnlyList<StickerPositionData> layout)
    {
        StickerPositionData[] newLowerStickers = [.. layout.SkipLast(1)];
        if (painting is null || !newLowerStickers.AsSpan().SequenceEqual(below))
        {
            below = newLowerStickers;
            var stickers = newLowerStickers.Select(FlagPicture.Describe).ToArray();
            painting = Task.Run(() => Flag.Paint(PaperWorld.Camp, stickers));
        }
        if (!painting.IsCompleted) return null;

        var topmostSticker = layout.TakeLast(1).Select(FlagPicture.Describe);
        return Flag.Paint(PaperWorld.Camp, FlagPicture.Size, FlagPicture.Size, painting.Result, topmostSticker);
    }
}
