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
    /// Raised when a scheduled save has finished, both on disk and, if requested, in the cloud. The argument is false if there was an
    /// error.
    /// </summary>
    public static event Action<bool>? SaveCompleted;

    /// <summary>
    /// Whether the game has already chosen between the local profile and its cloud copy. Reset when the player changes the cloud folder.
    /// </summary>
    public static bool IsConflictResolved { get; internal set; }

    public string SystemName => "SaveProvider";

    public bool IsInitialized { get; private set; }

    /// <summary>Schedules a save of the profile in a few frames, including any changes made until then.</summary>
    /// <param name="withCloud">
    /// Whether to save to the cloud, too. Pass true if the player has earned, spent or chosen something that must not be lost.
    /// </param>
    /// <returns>A task whose result is false if there was an error. There is no need to wait for it.</returns>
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
    /// <param name="isRejectedByPlayer">Whether the player chose the other profile over this one. If so, the file is never deleted.</param>
    internal static void Archive(ProfileData profile, bool isRejectedByPlayer) => saver.Alive()?.Archive(profile, isRejectedByPlayer);

    public static void SaveToCloud() => SaveDataTransfer.I.SaveToCloud();

    /// <summary>
    /// Encodes the current profile for the cloud or an email to support. Unlike save files, the result has no <see cref="SaveEnvelope"/>.
    /// </summary>
    public static byte[] GetEncodedProfile() => SavedProfile.Encode(ProfileManager.Profile);

    /// <summary>Links the profile to the cloud account with the given ID.</summary>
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
