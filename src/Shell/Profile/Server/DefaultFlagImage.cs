using Kelthorn.Content;
using Kelthorn.Customization;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>The picture on the flags of bots, and of players whose own can't be shown.</summary>
public static class DefaultFlagImage
{
    private static Task<byte[]>? storedImage;

    /// <summary>Nothing on it.</summary>
    public static byte[] DefaultImage { get; } = FlagPicture.Encode(FlagPicture.CreateBlank());

    /// <summary>A WebP, the caller's own.</summary>
    public static byte[] GetFlagBytes() => [.. storedImage?.Result ?? DefaultImage];

    /// <summary>For the rest of this run. What is no flag leaves the empty one.</summary>
    public static void SetFlagBytes(byte[]? picture)
    {
        using var decoded = FlagPicture.Decode(picture);
        storedImage = decoded is null ? null : Task.FromResult(picture!);
    }

    /// <summary>Takes one of the flags that come with the game. Another thread reads and paints it, for the first page is about to come.</summary>
    public static void TakeSample()
    {
        int any = Rnd.Random(0, int.MaxValue);
        storedImage = Task.Run(() =>
        {
            var flags = ConfigProvider.GetSampleFlags().Where(static flag => flag.Moderated).ToArray();
            return FlagPicture.Encode(FlagPicture.Paint(flags[any % flags.Length].Stickers.Select(static sticker => sticker.Place)));
        });
    }
}
