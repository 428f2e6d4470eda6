using System.Security.Cryptography;
using Kelthorn.Engine;
using Kelthorn.Protocol;

namespace Kelthorn.Multiplayer;

/// <summary>By what the service knows this player again. Each data folder has its own, which nobody else ever sees.</summary>
public static class PlayerSecret
{
    private const string Key = "PlayerSecret";

    /// <summary>What others know him by.</summary>
    public static string PublicId => Protocol.PublicId.Of(Read());

    public static byte[] Read()
    {
        var preferences = Stage.Current.Platform.Preferences;
        byte[] kept = new byte[Limits.SecretBytes];
        if (Convert.TryFromBase64String(preferences.GetString(Key), kept, out int length) && length == kept.Length) return kept;
        RandomNumberGenerator.Fill(kept);
        preferences.SetString(Key, Convert.ToBase64String(kept));
        preferences.Flush();
        return kept;
    }
}
