using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Profile;

/// <summary>The profile as the save files and the cloud keep it.</summary>
internal static class SavedProfile
{
    private static TwoKeyCipher Cipher => SettingsProvider.GetCipherSettings().ProfileCipher;

    public static byte[] Encode(ProfileData profile) => Cipher.Encode(profile.ToBytes());

    /// <summary>Reads a profile in the background and makes it fit to play with.</summary>
    /// <param name="content">What was stored.</param>
    /// <param name="onDone">Gets nothing if the bytes are damaged, or if they come from a later version of the game.</param>
    public static IEnumerator Decode(byte[] content, Action<ProfileData?, DeserializeStatus> onDone) =>
        Cipher.Decode(content).FromBytesAsync<ProfileData>((profile, status) =>
            onDone(profile is not null && MakeReady(profile) ? profile : null, status));

    /// <summary>False if it can't be brought up to this version.</summary>
    public static bool MakeReady(ProfileData profile)
    {
        try
        {
            ProfileManager.NormalizeAndMigrate(profile);
            return true;
        }
        catch (Exception error)
        {
            Log.Fault(error, nameof(SavedProfile));
            return false;
        }
    }
}
