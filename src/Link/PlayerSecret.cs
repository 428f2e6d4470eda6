using System.Security.Cryptography;
using Kelthorn.Engine;
using Kelthorn.Protocol;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Manages the secret that identifies this player to the multiplayer service. Other players never see it. Each data folder has its own
/// secret, even if it was copied from another one.
/// </summary>
public static class PlayerSecret
{
    private const string Key = "PlayerSecret";

    /// <summary>Public ID that identifies this player to others. It is a one-way hash of the secret, so it can be shared safely.</summary>
    public static string PublicId => Protocol.PublicId.Of(Read());

    /// <summary>Returns the saved secret. Creates a new one if there is none, or if the data folder has been copied or moved.</summary>
    public static byte[] Read()
    {
        var platform = Stage.Current.Platform;
        byte[] secret = new byte[Limits.SecretBytes];
        string location = $"{Environment.MachineName} {Path.GetFullPath(platform.DataFolder)}";

        string[] saved = platform.Preferences.GetString(Key).Split(' ', 2);
        bool isFromHere = saved[^1] == location;
        if (isFromHere && Convert.TryFromBase64String(saved[0], secret, out int length) && length == secret.Length)
            return secret;

        RandomNumberGenerator.Fill(secret);
        platform.Preferences.SetString(Key, $"{Convert.ToBase64String(secret)} {location}");
        platform.Preferences.Flush();
        return secret;
    }
}
