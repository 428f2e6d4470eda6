using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Services;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>
/// The one way to save. Whoever changes the profile calls <see cref="Save"/> and goes on; events of <see cref="ProfileManager"/> are followed by a save anyway.
/// </summary>
public sealed partial class SaveProvider : IInitializableSystem
{
    private static PlayerDataSaver? saver;

    public SaveProvider()
    {
        saver = Script.CreateInstance<PlayerDataSaver>(isImmortal: true);
        IsConflictResolved = false;
    }

    /// <summary>A save that was asked for has ended, on the machine and, if that was wanted, in the cloud. Tells whether all is safe.</summary>
    public static event Action<bool>? SaveCompleted;

    /// <summary>It is settled whether the player goes on with the copy of the cloud or with that of the machine.</summary>
    public static bool IsConflictResolved { get; internal set; }

    public string SystemName => "SaveProvider";

    public bool IsInitialized { get; private set; }

    /// <summary>Some frames from now, together with whatever else changes until then.</summary>
    /// <param name="withCloud">Something was earned, spent or chosen that mustn't be lost.</param>
    /// <returns>Ends when that is written, and tells whether all is safe. Nobody has to wait for it.</returns>
    public static Task<bool> Save(bool withCloud) => saver.Alive()?.ApplyAll(withCloud) ?? Task.FromResult(false);

    /// <summary>At once. Wait for the task.</summary>
    public static Task SaveNow() => saver.Alive()?.SaveNow() ?? Task.CompletedTask;

    /// <summary>At once and also in the cloud, for a program that is about to end. Wait for the task.</summary>
    public static Task SaveAll() => saver.Alive()?.SaveAll() ?? Task.CompletedTask;

    /// <summary>Another profile is played instead of this one, which stays in a file beside it.</summary>
    /// <param name="isChosenAgainst">The player was asked.</param>
    internal static void Keep(ProfileData profile, bool isChosenAgainst) => saver.Alive()?.Keep(profile, isChosenAgainst);

    public static void SaveToCloud() => SaveDataTransfer.I.SaveToCloud();

    /// <summary>The profile as the save files hold it in their <see cref="SaveEnvelope"/>.</summary>
    public static byte[] GetEncodedProfile() => SavedProfile.Encode(ProfileManager.Profile);

    /// <summary>The account that the profile belongs to.</summary>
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
