using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Profile;

/// <summary>
/// Loads the profile from disk, and saves it to disk and to the cloud. Changes within a few frames are saved together. This object survives
/// scene changes, which would otherwise interrupt a save. Nothing is saved until the profile has been loaded, because the default profile
/// would overwrite the saved one.
/// </summary>
public sealed class PlayerDataSaver : Script, IDebugLogger
{
    /// <summary>Number of frames to wait after the first save request. All requests during this time are combined into one save.</summary>
    private const int BatchDelayFrames = 10;

    /// <summary>Minimum time between two warnings about failed saves, in seconds of real time.</summary>
    private const float WarningInterval = 180;

    /// <summary>Maximum time to wait for the cloud save before writing the local save file, in seconds of real time.</summary>
    private const float CloudTimeout = 0.5f;

    /// <summary>Maximum time to wait for the cloud save when the game may be about to close.</summary>
    private static readonly TimeSpan exitCloudTimeout = TimeSpan.FromSeconds(3);

    /// <summary>
    /// How long to keep retrying if a save file can't be opened at start-up. After that, the game shows the error and exits.
    /// </summary>
    internal static TimeSpan OpenTimeout { get; set; } = TimeSpan.FromSeconds(10);

    private SaveFiles files = null!;
    private bool isLoaded, isCloudRequested;
    private double nextWarningTime;

    /// <summary>Completion source shared by all requests for the next save, or null if no save is scheduled.</summary>
    private TaskCompletionSource<bool>? pendingSave;

    /// <summary>
    /// Schedules a save. If <paramref name="withCloud"/> is true, also records progress in the profile's <see cref="Lineage"/> (play
    /// history) and saves to the cloud.
    /// </summary>
    /// <returns>A task whose result is false if there was an error.</returns>
    public Task<bool> ApplyAll(bool withCloud)
    {
        if (withCloud) ProfileManager.Profile.Lineage.AddGain();
        return RequestSave(withCloud);
    }

    /// <summary>
    /// Saves the profile to disk immediately. If this fails, the player is warned, and the returned task fails with the exception. Until
    /// the profile has been loaded, only the preferences are saved.
    /// </summary>
    public Task SaveNow()
    {
        Stage.Platform.Preferences.Flush();
        if (!isLoaded) return Task.CompletedTask;
        ProfileManager.Profile.SaveTime = TimeManager.UtcNow;
        var writing = WriteNextFile();
        StartRoutine(WatchWrite(writing));
        return writing;
    }

    /// <summary>
    /// Saves the profile to disk and to the cloud immediately, so that the player can continue on another machine. Waits only briefly for a
    /// slow cloud drive.
    /// </summary>
    public Task SaveAll()
    {
        if (!isLoaded || !SaveDataTransfer.Exists) return SaveNow();
        ProfileManager.Profile.SaveTime = TimeManager.UtcNow;
        var cloudSave = SaveDataTransfer.I.SaveToCloud()
            .WaitAsync(exitCloudTimeout)
            .ContinueWith(static copied => _ = copied.Exception, TaskScheduler.Default);
        return Task.WhenAll(SaveNow(), cloudSave);
    }

    /// <summary>Archives a profile in a separate file. If the player has rejected the profile, this file is never deleted.</summary>
    public void Archive(ProfileData profile, bool isRejectedByPlayer) => files.Archive(SavedProfile.Encode(profile), isRejectedByPlayer);

    public void Load(Action<ProfileData> onLoaded) => StartRoutine(LoadData(onLoaded));

    protected override void OnCreated()
    {
        files = new(Stage.Platform.DataFolder);
        Listen(() => ProfileManager.SaveRequested += OnSaveWanted, () => ProfileManager.SaveRequested -= OnSaveWanted);
        Listen(() => ProfileManager.ChestsAndGiftsChanged += OnProfileChanged, () => ProfileManager.ChestsAndGiftsChanged -= OnProfileChanged);
        Listen(() => ProfileManager.CustomizationChanged += SaveMinorChange, () => ProfileManager.CustomizationChanged -= SaveMinorChange);
        Listen(() => ProfileManager.ResourcesOrLevelsChanged += OnProfileChanged, () => ProfileManager.ResourcesOrLevelsChanged -= OnProfileChanged);
        Listen(() => UiController.PageOpened += OnPageOpened, () => UiController.PageOpened -= OnPageOpened);
    }

    private void OnSaveWanted(bool withCloud) => ApplyAll(withCloud);

    private void OnProfileChanged() => ApplyAll(withCloud: true);

    private void OnPageOpened(UiPageInfo page) => SaveMinorChange();

    /// <summary>
    /// Schedules a save without recording progress in the profile's <see cref="Lineage"/> (play history). Used for changes such as a viewed
    /// item or a restocked shop.
    /// </summary>
    private void SaveMinorChange() => RequestSave(isCloud: true);

    private Task<bool> RequestSave(bool isCloud)
    {
        isCloudRequested |= isCloud;
        if (pendingSave is null)
        {
            pendingSave = new(TaskCreationOptions.RunContinuationsAsynchronously);
            StartRoutine(SaveBatch(pendingSave));
        }
        return pendingSave.Task;
    }

    private IEnumerator SaveBatch(TaskCompletionSource<bool> batch)
    {
        yield return Wait.Frames(BatchDelayFrames);
        while (!isLoaded || !files.LastWrite.IsCompleted) yield return null;

        bool isCloud = isCloudRequested && SaveDataTransfer.Exists;
        bool? isCloudDone = isCloud ? null : true;
        pendingSave = null;
        isCloudRequested = false;
        ProfileManager.Profile.SaveTime = TimeManager.UtcNow;
        if (isCloud) SaveDataTransfer.I.SaveToCloud(success => isCloudDone = success);

        // A successful cloud save changes the profile once more, so wait for it briefly before writing the file.
        for (double end = Time.UnscaledNow + CloudTimeout; isCloudDone is null && Time.UnscaledNow < end;) yield return null;
        yield return Wait.EndOfFrame;
        var writing = SaveNow();
        while (!writing.IsCompleted) yield return null;

        WriteLog($"Save Profile. {(isCloud && isCloudDone is not null ? "Cloud" : "Local")} save completed first.");
        while (isCloudDone is null) yield return null;
        bool isSafe = writing.IsCompletedSuccessfully && isCloudDone.Value;
        batch.SetResult(isSafe);
        SaveProvider.NotifySaveComplete(isSafe);
    }

    private Task WriteNextFile()
    {
        try { return files.Write(SavedProfile.Encode(ProfileManager.Profile)); }
        catch (Exception error) { return Task.FromException(error); }
    }

    /// <summary>
    /// Waits for a save to finish and warns the player if it failed. While the problem lasts, the warning appears at most once per
    /// <see cref="WarningInterval"/>.
    /// </summary>
    private IEnumerator WatchWrite(Task writing)
    {
        while (!writing.IsCompleted) yield return null;
        if (writing.Exception?.InnerException is not { } error)
        {
            nextWarningTime = 0;
            yield break;
        }

        GameLogger.LogError(error, LogChannel.Persistent);
        if (Time.UnscaledNow < nextWarningTime) yield break;
        nextWarningTime = Time.UnscaledNow + WarningInterval;
        bool isDiskFull = error.Message.Contains(SaveTrouble.DiskFull, StringComparison.Ordinal);
        yield return isDiskFull ? SaveTrouble.ShowError(error.Message) : SaveTrouble.ShowError(SaveTrouble.UnsavedKey, files.Folder);
    }

    /// <summary>
    /// Loads the newest readable save file. Damaged files are renamed and kept. If a file can't be opened or comes from a later version of
    /// the game, the game exits, because that file may contain all of the player's progress.
    /// </summary>
    private IEnumerator LoadData(Action<ProfileData> onLoaded)
    {
        ProfileData? profile = null;
        (string File, int Size) largestDamagedFile = ("", -1);
        foreach (string path in files.NewestFirst())
        {
            var readTask = Task.Run(() => SafeFile.Read(path, OpenTimeout));
            while (!readTask.IsCompleted) yield return null;
            if (readTask.Exception?.InnerException is { } error)
            {
                Fail("lbl_start_save", path, error);
                yield break;
            }

            if (readTask.Result is not { } file) continue;
            WriteLog($"{path} has {file.Length} bytes.");
            byte[]? content = Unwrap(file);
            if (content is not null) yield return SavedProfile.Decode(content, read => profile = read);
            if (profile is not null) break;
            if (content is not null && SavedProfile.IsFromLaterVersion(content))
            {
                Fail("lbl_start_newer", path);
                yield break;
            }

            var renameTask = Task.Run(() => files.SetAside(path));
            while (!renameTask.IsCompleted) yield return null;
            // Tell the player about the largest damaged file, because it is the most likely to be repairable.
            if (file.Length > largestDamagedFile.Size) largestDamagedFile = (renameTask.Result, file.Length);
            GameLogger.LogError($"{path} can't be read. It is kept as {renameTask.Result}.", LogChannel.Persistent);
        }

        if (largestDamagedFile.Size >= 0)
            UnreadableSaveNotice.Schedule(isOlderSaveUsed: profile is not null, largestDamagedFile.File);
        onLoaded(profile ?? ImportOrCreateProfile());
        isLoaded = true;
    }

    private void Fail(string textKey, string path, Exception? error = null)
    {
        var reason = new StartException(textKey, path, error);
        GameLogger.LogError(reason, LogChannel.Persistent);
        Stage.Platform.Fail(reason);
    }

    private static byte[]? Unwrap(byte[] file)
    {
        try { return SaveEnvelope.Unwrap(file); }
        catch (InvalidDataException error)
        {
            GameLogger.LogError(error.Message, LogChannel.Persistent);
            return null;
        }
    }

    private static void WriteLog(string line) => GameLogger.Log(line, LogChannel.Persistent);

    /// <summary>
    /// Imports the profile that an early version of the game stored in the preferences, or creates a new one if there is none.
    /// </summary>
    private ProfileData ImportOrCreateProfile()
    {
        this.LogDebug("PlayerDataSaver:: LoadData:: NO DATA");
        var profile = new ProfileData();
        profile.LoadFromPrefs();
        if (SavedProfile.TryUpdate(profile)) return profile;
        var newProfile = new ProfileData();
        newProfile.NormalizeData();
        return newProfile;
    }
}
