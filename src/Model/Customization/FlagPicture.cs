using Kelthorn.Content;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Customization;

/// <summary>
/// Creates, encodes and decodes flag images: square images of the stickers on an archer's flag, with a transparent background. The images
/// are saved and sent as WebP. The first versions of the game used JPEG with a black background.
/// </summary>
public static class FlagPicture
{
    /// <summary>Width and height of the image, in pixels.</summary>
    public const int Size = 256;

    /// <summary>Maximum number of stickers on a flag.</summary>
    public const int MaxStickers = 60;

    /// <summary>Quality of the WebP encoding, from 0 to 100.</summary>
    private const int WebpQuality = 80;

    /// <summary>Pixels count as black if their red, green and blue values are all below this limit.</summary>
    private const byte BlackLimit = 12;

    /// <summary>Maximum size of an encoded image, in bytes. Even the fullest flag needs only a fraction of this.</summary>
    private const int MaxBytes = 128 * 1024;

    /// <summary>Creates the image of a flag without stickers.</summary>
    public static SKImage CreateBlank() => Paint([]);

    /// <summary>Creates the image of a flag with one large sticker in the centre.</summary>
    public static SKImage WithSticker(StickerType sticker) => Paint([new((int)sticker, 0.5f, 0.5f, 0, default, default, 0.34f)]);

    /// <summary>Renders the stickers of a flag to an image.</summary>
    /// <param name="layout">The stickers, from back to front.</param>
    public static SKImage Paint(IEnumerable<StickerPositionData> layout) => Flag.Paint(PaperWorld.Camp, layout.Select(GetPaintData));

    /// <summary>Converts a saved sticker to the drawing parameters that <see cref="Flag"/> expects.</summary>
    public static (string Name, float X, float Y, float Radius, float Turn) GetPaintData(StickerPositionData sticker) =>
        (GetDrawing(sticker.Type).Name["Sticker".Length..], sticker.PosX, sticker.PosY, sticker.Radius, sticker.Angle);

    /// <summary>
    /// Returns the drawing of a sticker. If the ID is unknown, logs an error and returns the drawing of the first sticker.
    /// </summary>
    public static Item GetDrawing(int sticker) => Items.All[SettingsProvider.GetStickerSettings().GetSticker((StickerType)sticker).Name];

    /// <summary>
    /// Returns the valid stickers in a layout, up to <see cref="MaxStickers"/>. Use this for layouts from files or other players.
    /// </summary>
    public static List<StickerPositionData> RemoveInvalid(IEnumerable<StickerPositionData> layout) =>
        [.. layout.Where(static it => it.IsFinite).Take(MaxStickers)];

    public static bool IsBlank(SKImage picture)
    {
        using var bitmap = SKBitmap.FromImage(picture);
        return bitmap.Pixels.All(static pixel => pixel.Alpha == 0);
    }

    /// <summary>
    /// Creates a flag image from the raw RGBA pixels saved by the first version of the game. Returns null if the array has the wrong
    /// length.
    /// </summary>
    public static SKImage? FromPixels(byte[] pixels)
    {
        var format = new SKImageInfo(Size, Size, SKColorType.Rgba8888, SKAlphaType.Opaque);
        return pixels.Length == format.BytesSize ? ReplaceBlack(SKImage.FromPixelCopy(format, pixels)) : null;
    }

    public static byte[] Encode(SKImage picture)
    {
        using var data = picture.Encode(SKEncodedImageFormat.Webp, WebpQuality);
        return data.ToArray();
    }

    /// <summary>
    /// Decodes a flag image, or returns null if it is invalid. The size and format are checked first, because the data may come from
    /// another player.
    /// </summary>
    public static SKImage? Decode(byte[]? bytes)
    {
        if (bytes is null || bytes.Length > MaxBytes) return null;

        using var data = SKData.CreateCopy(bytes);
        using var codec = SKCodec.Create(data);
        if (codec is null || codec.EncodedFormat is not (SKEncodedImageFormat.Webp or SKEncodedImageFormat.Jpeg))
            return null;
        if (codec.Info.Width != Size || codec.Info.Height != Size) return null;

        using var bitmap = new SKBitmap(Size, Size, SKColorType.Rgba8888, SKAlphaType.Premul);
        if (codec.GetPixels(bitmap.Info, bitmap.GetPixels()) != SKCodecResult.Success) return null;
        var picture = SKImage.FromBitmap(bitmap);
        return codec.EncodedFormat == SKEncodedImageFormat.Jpeg ? ReplaceBlack(picture) : picture;
    }

    /// <summary>
    /// Replaces a completely black image with a blank one. In the first versions of the game, flags without stickers were black.
    /// </summary>
    private static SKImage ReplaceBlack(SKImage picture)
    {
        using var bitmap = SKBitmap.FromImage(picture);
        if (bitmap.Pixels.Any(static pixel => pixel is not { Red: < BlackLimit, Green: < BlackLimit, Blue: < BlackLimit }))
            return picture;
        picture.Dispose();
        return CreateBlank();
    }
}
