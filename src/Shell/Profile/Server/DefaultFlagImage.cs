using Kelthorn.Content;
using Kelthorn.Customization;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>Flag image for bots, and for opponents whose own flag is invalid or blocked after complaints.</summary>
public static class DefaultFlagImage
{
    private static Task<byte[]>? storedImage;

    /// <summary>Image of a flag without stickers, in WebP format.</summary>
    public static byte[] DefaultImage { get; } = FlagPicture.Encode(FlagPicture.CreateBlank());

    /// <summary>Returns a copy of the current flag image, in WebP format. Blocks the thread if the image is still being rendered.</summary>
    public static byte[] GetFlagBytes() => [.. storedImage?.Result ?? DefaultImage];

    /// <summary>Sets the current flag image. If it is null or invalid, <see cref="DefaultImage"/> is used instead.</summary>
    public static void SetFlagBytes(byte[]? picture)
    {
        using var decoded = FlagPicture.Decode(picture);
        storedImage = decoded is null ? null : Task.FromResult(picture!);
    }

    /// <summary>Switches to a random sample flag. Its image is rendered on a background thread to avoid delaying the menus.</summary>
    public static void UseRandomSample()
    {
        int randomNumber = Rnd.Random(0, int.MaxValue);
        storedImage = Task.Run(() =>
        {
            var flags = ConfigProvider.GetSampleFlags().Where(static flag => flag.Moderated).ToArray();
            return FlagPicture.Encode(FlagPicture.Paint(flags[randomNumber % flags.Length].Stickers.Select(static sticker => sticker.PositionData)));
        });
    }
}
