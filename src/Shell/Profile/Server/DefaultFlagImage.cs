using Kelthorn.Customization;

namespace Kelthorn.Profile;

/// <summary>The picture on the flags of bots, and of players whose own can't be shown.</summary>
public static class DefaultFlagImage
{
    private static byte[]? storedImage;

    /// <summary>Black.</summary>
    public static byte[] DefaultImage { get; } = FlagPicture.Encode(FlagPicture.CreateBlank());

    /// <summary>A JPEG, the caller's own.</summary>
    public static byte[] GetFlagBytes() => [.. storedImage ?? DefaultImage];

    /// <summary>For the rest of this run. What is no flag leaves the black one.</summary>
    public static void SetFlagBytes(byte[]? picture)
    {
        using var decoded = FlagPicture.Decode(picture);
        storedImage = decoded is null ? null : picture;
    }
}
