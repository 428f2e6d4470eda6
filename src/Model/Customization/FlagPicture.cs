using Kelthorn.Content;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Customization;

/// <summary>
/// The picture on an archer's flag: a square that follows from what is stuck on it, see-through where nothing is. It is stored and sent as a WebP; flags of the
/// first versions are JPEGs on black.
/// </summary>
public static class FlagPicture
{
    public const int Size = 256;

    /// <summary>On one flag.</summary>
    public const int MaxStickers = 60;

    private const int Quality = 80;

    /// <summary>What is below this in all colours has been black.</summary>
    private const byte Dark = 12;

    /// <summary>Several times what the fullest flag needs.</summary>
    private const int MaxBytes = 128 * 1024;

    /// <summary>Nothing is stuck on it.</summary>
    public static SKImage CreateBlank() => Paint([]);

    /// <summary>With one large sticker in the middle.</summary>
    public static SKImage WithSticker(StickerType sticker) => Paint([new((int)sticker, 0.5f, 0.5f, 0, default, default, 0.34f)]);

    /// <param name="layout">Later ones lie on top.</param>
    public static SKImage Paint(IEnumerable<StickerPositionData> layout) => Flag.Paint(PaperWorld.Camp, layout.Select(Describe));

    /// <summary>A sticker as <see cref="Flag"/> paints it.</summary>
    public static (string Name, float X, float Y, float Radius, float Turn) Describe(StickerPositionData sticker) =>
        (GetDrawing(sticker.Type).Name["Sticker".Length..], sticker.PosX, sticker.PosY, sticker.Radius, sticker.Angle);

    /// <summary>For a number that no sticker has, the first of all.</summary>
    public static Item GetDrawing(int sticker) => Items.All[SettingsProvider.GetStickerSettings().GetSticker((StickerType)sticker).Name];

    /// <summary>What can be used of a layout that comes from outside.</summary>
    public static List<StickerPositionData> Clean(IEnumerable<StickerPositionData> layout) => [.. layout.Where(static it => it.IsFinite).Take(MaxStickers)];

    public static bool IsBlank(SKImage picture)
    {
        using var bitmap = SKBitmap.FromImage(picture);
        return bitmap.Pixels.All(static pixel => pixel.Alpha == 0);
    }

    /// <summary>From plain pixels, red first, as the first version kept them; nothing if there are too few or too many.</summary>
    public static SKImage? FromPixels(byte[] pixels)
    {
        var form = new SKImageInfo(Size, Size, SKColorType.Rgba8888, SKAlphaType.Opaque);
        return pixels.Length == form.BytesSize ? WithoutBlack(SKImage.FromPixelCopy(form, pixels)) : null;
    }

    public static byte[] Encode(SKImage picture)
    {
        using var data = picture.Encode(SKEncodedImageFormat.Webp, Quality);
        return data.ToArray();
    }

    /// <summary>Nothing if the bytes are no flag. They may come from anybody, so size and kind are looked at before any pixel is unpacked.</summary>
    public static SKImage? Decode(byte[]? bytes)
    {
        if (bytes is null || bytes.Length > MaxBytes) return null;
        using var data = SKData.CreateCopy(bytes);
        using var codec = SKCodec.Create(data);
        if (codec is null || codec.EncodedFormat is not (SKEncodedImageFormat.Webp or SKEncodedImageFormat.Jpeg) || codec.Info.Width != Size || codec.Info.Height != Size) return null;
        using var bitmap = new SKBitmap(Size, Size, SKColorType.Rgba8888, SKAlphaType.Premul);
        if (codec.GetPixels(bitmap.Info, bitmap.GetPixels()) != SKCodecResult.Success) return null;
        var picture = SKImage.FromBitmap(bitmap);
        return codec.EncodedFormat == SKEncodedImageFormat.Jpeg ? WithoutBlack(picture) : picture;
    }

    /// <summary>A flag without stickers was all black once.</summary>
    private static SKImage WithoutBlack(SKImage former)
    {
        using var bitmap = SKBitmap.FromImage(former);
        if (bitmap.Pixels.Any(static pixel => pixel is not { Red: < Dark, Green: < Dark, Blue: < Dark })) return former;
        former.Dispose();
        return CreateBlank();
    }
}
