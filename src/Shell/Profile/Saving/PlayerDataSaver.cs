using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Profile;

/// <summary>
/// Loads the profile and writes it, to the machine and to the cloud. Whatever changes within a few frames is written once. It outlives scenes, so no change of
/// scene can swallow a save. Nothing is written before the profile was loaded: until then there is only a new player's, which must replace nobody's.
/// </summary>
public sealed class PlayerDataSaver : Script, IDebugLogger
{
    private const int FramesToGather = 10;

    /// <summary>Seconds after which the player hears once more that nothing is saved.</summary>
    private const float TroublePeriod = 180;

    private const float CloudTimeout = 0.5f;

    private static readonly TimeSpan farewell = TimeSpan.FromSeconds(3);

    /// <summary>How long a file may be held by another program before the player is told.</summary>
    internal static TimeSpan OpeningTime { get; set; } = TimeSpan.FromSeconds(10);

    private SaveFiles files = null!;
    private bool isLoaded, isCloudRequested;
    private double nextComplaint;

    /// <summary>The save that is still being gathered.</summary>
    private TaskCompletionSource<bool>? coming;

    /// <summary>Asks for a save.</summary>
    /// <inheritdoc cref="SaveProvider.Save"/>
    public Task<bool> ApplyAll(bool withCloud)
    {
        if (withCloud) ProfileManager.Profile.Lineage.Grow();
        return Request(withCloud);
    }

    /// <summary>Writes the profile as it is now. The task ends when it is safe, or with what went wrong; the player is told that too.</summary>
    public Task SaveNow()
    {
        Stage.Platform.Preferences.Flush();
        if (!isLoaded) return Task.CompletedTask;
        ProfileManager.Profile.SaveTime = TimeManager.UtcNow;
        var writing = WriteNextFile();
        StartRoutine(WatchWrite(writing));
        return writing;
    }

    /// <summary>As <see cref="SaveNow"/>, with the copy in the cloud: the player may go on at another machine. A drive that takes long isn't waited for.</summary>
    public Task SaveAll()
    {
        if (!isLoaded || !SaveDataTransfer.Exists) return SaveNow();
        ProfileManager.Profile.SaveTime = TimeManager.UtcNow;
        var copying = SaveDataTransfer.I.SaveToCloud().WaitAsync(farewell).ContinueWith(static copied => _ = copied.Exception, TaskScheduler.Default);
        return Task.WhenAll(SaveNow(), copying);
    }

    /// <inheritdoc cref="SaveProvider.Keep"/>
    public void Keep(ProfileData profile, bool isChosenAgainst) => files.Keep(SavedProfile.Encode(profile), isChosenAgainst);

    public void Load(Action<ProfileData> onLoaded) => StartRoutine(LoadData(onLoaded));

    protected override void OnCreated()
    {
        files = new(Stage.Platform.DataFolder);
        Listen(() => ProfileManager.SaveWanted += OnSaveWanted, () => ProfileManager.SaveWanted -= OnSaveWanted);
        Listen(() => ProfileManager.ChestsAndGiftsChanged += OnProfileChanged, () => ProfileManager.ChestsAndGiftsChanged -= OnProfileChanged);
        Listen(() => ProfileManager.CustomizationChanged += OnSeen, () => ProfileManager.CustomizationChanged -= OnSeen);
        Listen(() => ProfileManager.ResourcesOrLevelsChanged += OnProfileChanged, () => ProfileManager.ResourcesOrLevelsChanged -= OnProfileChanged);
        Listen(() => UiController.PageOpened += OnPageOpened, () => UiController.PageOpened -= OnPageOpened);
    }

    private void OnSaveWanted(bool withCloud) => ApplyAll(withCloud);

    private void OnProfileChanged() => ApplyAll(withCloud: true);

    private void OnPageOpened(UiPageInfo page) => OnSeen();

    /// <summary>The player may only have looked at something new, or the shop has laid out other things: by that nothing is earned.</summary>
    private void OnSeen() => Request(isCloud: true);

    private Task<bool> Request(bool isCloud)
    {
        isCloudRequested |= isCloud;
        if (coming is null)
        {
            coming = new(TaskCreationOptions.RunContinuationsAsynchronously);
            StartRoutine(SaveBatch(coming));
        }
        return coming.Task;
    }

    private IEnumerator SaveBatch(TaskCompletionSource<bool> batch)
    {
        yield return Wait.Frames(FramesToGather);
        while (!isLoaded || !files.LastWrite.IsCompleted) yield return null;

        bool isCloud = isCloudRequested && SaveDataTransfer.Exists;
        bool? isCloudDone = isCloud ? null : true;
        (coming, isCloudRequested) = (null, false);
        ProfileManager.Profile.SaveTime = TimeManager.UtcNow;
        if (isCloud) SaveDataTransfer.I.SaveToCloud(success => isCloudDone = success);
        // What the cloud answers belongs into the file, too, but only so long can it wait.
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

    /// <summary>Tells the player when nothing can be saved, and again while it lasts.</summary>
    private IEnumerator WatchWrite(Task writing)
    {
        while (!writing.IsCompleted) yield return null;
        if (writing.Exception?.InnerException is not { } error) nextComplaint = 0;
        else
        {
            GameLogger.LogError(error, LogChannel.Persistent);
            if (Time.UnscaledNow < nextComplaint) yield break;
            nextComplaint = Time.UnscaledNow + TroublePeriod;
            yield return error.Message.Contains(SaveTrouble.DiskFull, StringComparison.Ordinal) ? SaveTrouble.Tell(error.Message) : SaveTrouble.Tell(SaveTrouble.Unsaved, files.Folder);
        }
    }

    /// <summary>Only a file that was read and holds no profile is damaged. One that can't be opened may hold all that the player has, so nothing is played without it.</summary>
    private IEnumerator LoadData(Action<ProfileData> onLoaded)
    {
        ProfileData? profile = null;
        (string File, int Size) kept = ("", -1);
        foreach (string path in files.NewestFirst())
        {
            var reading = Task.Run(() => SafeFile.Read(path, OpeningTime));
            while (!reading.IsCompleted) yield return null;
            if (reading.Exception?.InnerException is { } error)
            {
                Fail("lbl_start_save", path, error);
                yield break;
            }
            if (reading.Result is not { } file) continue;
            WriteLog($"{path} has {file.Length} bytes.");
            byte[]? content = Unwrap(file);
            if (content is not null) yield return SavedProfile.Decode(content, read => profile = read);
            if (profile is not null) break;
            if (content is not null && SavedProfile.IsOfLaterGame(content))
            {
                Fail("lbl_start_newer", path);
                yield break;
            }
            var keeping = Task.Run(() => files.SetAside(path));
            while (!keeping.IsCompleted) yield return null;
            // The larger one has more to give to whoever can repair it.
            if (file.Length > kept.Size) kept = (keeping.Result, file.Length);
            GameLogger.LogError($"{path} can't be read. It is kept as {keeping.Result}.", LogChannel.Persistent);
        }
        if (kept.Size >= 0) UnreadableSaveNotice.Leave(isOlderPlayed: profile is not null, kept.File);
        onLoaded(profile ?? Import());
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

    /// <summary>Without files there may be a profile from before there were any; else it is a new player.</summary>
    private ProfileData Import()
    {
        this.LogDebug("PlayerDataSaver:: LoadData:: NO DATA");
        var profile = new ProfileData();
        profile.LoadFromPrefs();
        if (SavedProfile.MakeReady(profile)) return profile;
        var fresh = new ProfileData();
        fresh.NormalizeData();
        return fresh;
    }
}
