using System.Collections;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Serialization;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>The profile as the save files and the cloud keep it.</summary>
internal static class SavedProfile
{
    private static TwoKeyCipher Cipher => SettingsProvider.GetCipherSettings().ProfileCipher;

    /// <summary>Another thread reads a profile for the first time, which takes much longer than any later time.</summary>
    public static Task Prepare() => Task.Run(static () => new ProfileData().ToBytes().FromBytes<ProfileData>());

    public static byte[] Encode(ProfileData profile) => Cipher.Encode(profile.ToBytes());

    /// <summary>Reads a profile in the background and makes it fit to play with.</summary>
    /// <param name="content">What was stored.</param>
    /// <param name="onDone">Gets nothing if the bytes are damaged, or if they come from a later version of the game.</param>
    public static IEnumerator Decode(byte[] content, Action<ProfileData?> onDone)
    {
        ProfileData? profile = null;
        var status = DeserializeStatus.Timeout;
        // A machine that is too busy to read it in time is no reason to give up what the player has.
        while (status == DeserializeStatus.Timeout)
        {
            yield return Cipher.Decode(content).FromBytesAsync<ProfileData>((read, how) => (profile, status) = (read, how));
            GameLogger.Log($"{nameof(SavedProfile)}:: {nameof(Decode)}:: {status}", LogChannel.Persistent);
        }
        onDone(profile is not null && !SavedVersion.Of(profile).IsLater && MakeReady(profile) ? profile : null);
    }

    /// <summary>For what can't be read: it isn't damaged if the player has only started an older game than before.</summary>
    public static bool IsOfLaterGame(byte[] content)
    {
        try { return Cipher.Decode(content).FromBytes<SavedVersion>().IsLater; }
        catch (BadRecordException) { return false; }
    }

    /// <summary>False if it can't be brought up to this version.</summary>
    /// <exception cref="Exception">The fault is the game's own, or one of its files can't be opened: nothing is wrong with the profile.</exception>
    public static bool MakeReady(ProfileData profile)
    {
        try
        {
            ProfileManager.NormalizeAndMigrate(profile);
            return true;
        }
        catch (Exception error) when (error is not ContentException && !SafeFile.IsRefused(error))
        {
            GameLogger.LogError(error, LogChannel.Persistent);
            return false;
        }
    }
}
