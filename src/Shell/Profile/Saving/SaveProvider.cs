using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Services;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>
/// Entry point for saving the profile. Call <see cref="Save"/> after a change. Some events of <see cref="ProfileManager"/>, such as
/// <see cref="ProfileManager.ResourcesOrLevelsChanged"/>, trigger a save automatically.
/// </summary>
public sealed partial class SaveProvider : IInitializableSystem
{
    private static PlayerDataSaver? saver;

    public SaveProvider()
    {
        saver = Script.CreateInstance<PlayerDataSaver>(isImmortal: true);
        IsConflictResolved = false;
    }

    /// <summary>
    /// Raised when a requested save has finished, on disk and, if requested, in the cloud. The argument tells whether everything was saved.
    /// </summary>
    public static event Action<bool>? SaveCompleted;

    /// <summary>Whether the game has decided between the profile on this machine and its cloud copy.</summary>
    public static bool IsConflictResolved { get; internal set; }

    public string SystemName => "SaveProvider";

    public bool IsInitialized { get; private set; }

    /// <summary>Saves the profile after a few frames, together with any changes made in the meantime.</summary>
    /// <param name="withCloud">
    /// Pass true if the player has earned, spent or chosen something that must not be lost. The profile is then saved to the cloud, too.
    /// </param>
    /// <returns>A task whose result tells whether everything was saved. There is no need to wait for it.</returns>
    public static Task<bool> Save(bool withCloud) => saver.Alive()?.ApplyAll(withCloud) ?? Task.FromResult(false);

    /// <summary>Saves the profile to disk immediately. The caller should wait for the returned task.</summary>
    public static Task SaveNow() => saver.Alive()?.SaveNow() ?? Task.CompletedTask;

    /// <summary>
    /// Saves the profile to disk and to the cloud immediately. Use this when the game may be about to close, and wait for the returned
    /// task.
    /// </summary>
    public static Task SaveAll() => saver.Alive()?.SaveAll() ?? Task.CompletedTask;

    /// <summary>Archives a profile in a separate file when the game switches to another one.</summary>
    /// <param name="profile">The profile to archive.</param>
    /// <param name="isRejectedByPlayer">Whether the player was asked and has rejected this profile.</param>
    internal static void Archive(ProfileData profile, bool isRejectedByPlayer) => saver.Alive()?.Archive(profile, isRejectedByPlayer);

    public static void SaveToCloud() => SaveDataTransfer.I.SaveToCloud();

    /// <summary>Returns the profile in its encoded form, without the <see cref="SaveEnvelope"/> that the save files add.</summary>
    public static byte[] GetEncodedProfile() => SavedProfile.Encode(ProfileManager.Profile);

    /// <summary>Sets the cloud account that the profile belongs to.</summary>
    public static void SetPlayerId(string? id) => ProfileManager.Profile.PlayerId = id;

    public void Initialize()
    {
        AnalyticsAggregator.LogOneTimeEvent(AnalyticsEventType.SaveProviderInitializing);
        saver!.Load(OnProfileLoaded);
    }

    internal static void NotifySaveComplete(bool success)
    {
        GameLogger.Log("Save Provider: NotifySaveComplete called", LogChannel.Persistent);
        SaveCompleted.Raise(success);
    }

    private void OnProfileLoaded(ProfileData profile)
    {
        ProfileManager.SetProfile(profile);
        IsInitialized = true;
    }
}
