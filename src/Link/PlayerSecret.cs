using System.Security.Cryptography;
using Kelthorn.Engine;
using Kelthorn.Protocol;

namespace Kelthorn.Multiplayer;

/// <summary>By what the service knows this player again. Each data folder has its own, also a copy of another one, and nobody else ever sees it.</summary>
public static class PlayerSecret
{
    private const string Key = "PlayerSecret";

    /// <summary>What others know him by.</summary>
    public static string PublicId => Protocol.PublicId.Of(Read());

    public static byte[] Read()
    {
        var (platform, secret) = (Stage.Current.Platform, new byte[Limits.SecretBytes]);
        string place = $"{Environment.MachineName} {Path.GetFullPath(platform.DataFolder)}";
        string[] kept = platform.Preferences.GetString(Key).Split(' ', 2);
        if (kept[^1] == place && Convert.TryFromBase64String(kept[0], secret, out int length) && length == secret.Length) return secret;
        RandomNumberGenerator.Fill(secret);
        platform.Preferences.SetString(Key, $"{Convert.ToBase64String(secret)} {place}");
        platform.Preferences.Flush();
        return secret;
    }
}
