using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Customization;

/// <summary>The picture on an archer's flag: a square, stored and sent as a JPEG.</summary>
public static class FlagPicture
{
    public const int Size = 256;

    private const int Quality = 85;

    /// <summary>What is below this in all colours has been black.</summary>
    private const byte Dark = 12;

    /// <summary>Several times what the fullest flag needs.</summary>
    private const int MostBytes = 128 * 1024;

    /// <summary>All black.</summary>
    public static SKImage CreateBlank()
    {
        using var bitmap = new SKBitmap(Size, Size, SKColorType.Rgba8888, SKAlphaType.Opaque);
        bitmap.Erase(SKColors.Black);
        return SKImage.FromBitmap(bitmap);
    }

    public static SKImage WithSticker(StickerType sticker, SKColor cloth)
    {
        using var surface = SKSurface.Create(new SKImageInfo(Size, Size));
        surface.Canvas.Clear(cloth);
        using var picture = Flag.Paint(PaperWorld.Camp, (sticker.ToString()["Sticker".Length..], 0.5f, 0.5f, 0.34f, 0));
        surface.Canvas.DrawImage(picture, 0, 0, SKSamplingOptions.Default);
        return surface.Snapshot();
    }

    /// <summary>Nothing is stuck on it.</summary>
    public static bool IsBlank(SKImage picture)
    {
        using var bitmap = SKBitmap.FromImage(picture);
        return bitmap.Pixels.All(static pixel => pixel is { Red: < Dark, Green: < Dark, Blue: < Dark });
    }

    /// <summary>From plain pixels, red first, as the first version kept them; nothing if there are too few or too many.</summary>
    public static SKImage? FromPixels(byte[] pixels)
    {
        var form = new SKImageInfo(Size, Size, SKColorType.Rgba8888, SKAlphaType.Opaque);
        return pixels.Length == form.BytesSize ? SKImage.FromPixelCopy(form, pixels) : null;
    }

    public static byte[] Encode(SKImage picture)
    {
        using var data = picture.Encode(SKEncodedImageFormat.Jpeg, Quality);
        return data.ToArray();
    }

    /// <summary>Nothing if the bytes are no flag. They may come from anybody, so size and kind are looked at before any pixel is unpacked.</summary>
    public static SKImage? Decode(byte[]? bytes)
    {
        if (bytes is null || bytes.Length > MostBytes) return null;
        using var data = SKData.CreateCopy(bytes);
        using var codec = SKCodec.Create(data);
        if (codec is null || codec.EncodedFormat != SKEncodedImageFormat.Jpeg || codec.Info.Width != Size || codec.Info.Height != Size) return null;
        using var bitmap = new SKBitmap(Size, Size, SKColorType.Rgba8888, SKAlphaType.Opaque);
        return codec.GetPixels(bitmap.Info, bitmap.GetPixels()) == SKCodecResult.Success ? SKImage.FromBitmap(bitmap) : null;
    }
}
