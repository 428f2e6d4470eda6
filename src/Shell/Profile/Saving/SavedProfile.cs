using System.Collections;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Serialization;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>Encodes and decodes profiles for the save files and the cloud.</summary>
internal static class SavedProfile
{
    private static TwoKeyCipher Cipher => SettingsProvider.GetCipherSettings().ProfileCipher;

    /// <summary>
    /// Warms up the serialiser on a background thread, so that the saved profile loads faster. The first deserialisation takes much longer
    /// than any later one.
    /// </summary>
    public static Task WarmUp() => Task.Run(static () => new ProfileData().ToBytes().FromBytes<ProfileData>());

    public static byte[] Encode(ProfileData profile) => Cipher.Encode(profile.ToBytes());

    /// <summary>Decodes a profile in the background and updates it to the current data format.</summary>
    /// <param name="content">A profile that was encoded with <see cref="Encode"/>.</param>
    /// <param name="onDone">Called with the profile, or with null if it is damaged or comes from a later version of the game.</param>
    public static IEnumerator Decode(byte[] content, Action<ProfileData?> onDone)
    {
        ProfileData? profile = null;
        var status = DeserializeStatus.Timeout;
        // A timeout only means that the machine is busy. The profile isn't damaged, so try again.
        while (status == DeserializeStatus.Timeout)
        {
            yield return Cipher.Decode(content).FromBytesAsync<ProfileData>((readProfile, readStatus) =>
            {
                profile = readProfile;
                status = readStatus;
            });
            GameLogger.Log($"{nameof(SavedProfile)}:: {nameof(Decode)}:: {status}", LogChannel.Persistent);
        }
        onDone(profile is not null && !SavedVersion.Of(profile).IsLater && TryUpdate(profile) ? profile : null);
    }

    /// <summary>
    /// Whether an encoded profile comes from a later version of the game. Such a profile isn't damaged, even if this version can't read it.
    /// </summary>
    public static bool IsFromLaterVersion(byte[] content)
    {
        try { return Cipher.Decode(content).FromBytes<SavedVersion>().IsLater; }
        catch (BadRecordException) { return false; }
    }

    /// <summary>Repairs a profile and updates it to the current data format. Returns false if this isn't possible.</summary>
    /// <exception cref="ContentException">The game's own content is invalid. The profile itself may be fine.</exception>
    /// <exception cref="IOException">One of the game's files can't be opened. The profile itself may be fine.</exception>
    public static bool TryUpdate(ProfileData profile)
    {
        try
        {
            ProfileManager.NormalizeAndMigrate(profile);
            return true;
        }
        catch (Exception error) when (error is not ContentException && !SafeFile.IsFileError(error))
        {
            GameLogger.LogError(error, LogChannel.Persistent);
            return false;
        }
    }
}
