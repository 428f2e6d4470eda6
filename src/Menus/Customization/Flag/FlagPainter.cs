using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Customization;

/// <summary>
/// Paints a flag in every frame while its topmost sticker moves. A full flag takes longer than a frame, so another thread paints all the others, once.
/// </summary>
internal sealed class FlagPainter
{
    private StickerPositionData[] below = [];
    private Task<SKImage>? painting;

    /// <summary>Nothing while the others are being painted.</summary>
    public SKImage? TryPaint(IReadOnlyList<StickerPositionData> layout)
    {
        StickerPositionData[] others = [.. layout.SkipLast(1)];
        if (painting is null || !others.AsSpan().SequenceEqual(below))
        {
            below = others;
            var stickers = others.Select(FlagPicture.Describe).ToArray();
            painting = Task.Run(() => Flag.Paint(PaperWorld.Camp, stickers));
        }
        return painting.IsCompleted ? Flag.Paint(PaperWorld.Camp, FlagPicture.Size, FlagPicture.Size, painting.Result, layout.TakeLast(1).Select(FlagPicture.Describe)) : null;
    }
}
