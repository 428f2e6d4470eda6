using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Serialization;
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

    private SaveFiles files = null!;
    private bool isLoaded, isRequested, isCloudRequested, isTroubleKnown;

    /// <summary>Asks for a save.</summary>
    /// <param name="isCloud">Also of the copy in the cloud.</param>
    public void ApplyAll(bool isCloud)
    {
        isCloudRequested |= isCloud;
        if (isRequested) return;
        isRequested = true;
        StartRoutine(SaveBatch());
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

    public void Load(Action<ProfileData> onLoaded) => StartRoutine(LoadData(onLoaded));

    protected override void OnCreated()
    {
        files = new(Stage.Platform.DataFolder);
        Listen(() => ProfileManager.SaveWanted += ApplyAll, () => ProfileManager.SaveWanted -= ApplyAll);
        Listen(() => ProfileManager.ChestsAndGiftsChanged += OnProfileChanged, () => ProfileManager.ChestsAndGiftsChanged -= OnProfileChanged);
        Listen(() => ProfileManager.CustomizationChanged += OnProfileChanged, () => ProfileManager.CustomizationChanged -= OnProfileChanged);
        Listen(() => ProfileManager.ResourcesOrLevelsChanged += OnProfileChanged, () => ProfileManager.ResourcesOrLevelsChanged -= OnProfileChanged);
        Listen(() => UiController.PageOpened += OnPageOpened, () => UiController.PageOpened -= OnPageOpened);
        // The first time takes up to a tenth of a second, which nobody should see.
        Task.Run(static () => new ProfileData().ToBytes().FromBytes<ProfileData>());
    }

    private void OnProfileChanged() => ApplyAll(isCloud: true);

    private void OnPageOpened(UiPageInfo page) => ApplyAll(isCloud: true);

    private IEnumerator SaveBatch()
    {
        yield return Wait.Frames(FramesToGather);
        while (!isLoaded || !files.LastWrite.IsCompleted) yield return null;

        bool isCloud = isCloudRequested && SaveDataTransfer.Exists;
        bool? isCloudDone = isCloud ? null : true;
        isRequested = isCloudRequested = false;
        ProfileManager.Profile.SaveTime = TimeManager.UtcNow;
        if (isCloud) SaveDataTransfer.I.SaveToCloud(success => isCloudDone = success);
        yield return Wait.EndOfFrame;
        var writing = SaveNow();
        while (!writing.IsCompleted) yield return null;

        Log.Write($"Save Profile. {(isCloud && isCloudDone is not null ? "Cloud" : "Local")} save completed first.");
        while (isCloudDone is null) yield return null;
        SaveProvider.NotifySaveComplete(writing.IsCompletedSuccessfully && isCloudDone.Value);
    }

    private Task WriteNextFile()
    {
        try { return files.Write(SavedProfile.Encode(ProfileManager.Profile)); }
        catch (Exception error) { return Task.FromException(error); }
    }

    /// <summary>Tells the player of the first write that fails, and again only after one has succeeded.</summary>
    private IEnumerator WatchWrite(Task writing)
    {
        while (!writing.IsCompleted) yield return null;
        if (writing.Exception?.InnerException is { } error)
        {
            Log.Fault(error, nameof(PlayerDataSaver));
            if (!isTroubleKnown) SaveTrouble.Tell(error.ToString());
        }
        isTroubleKnown = writing.IsFaulted;
    }

    private IEnumerator LoadData(Action<ProfileData> onLoaded)
    {
        ProfileData? profile = null;
        bool isAnyUnreadable = false;
        foreach (string path in files.NewestFirst())
        {
            yield return Read(path, read => profile = read);
            if (profile is not null) break;
            isAnyUnreadable = true;
            SetAside(path);
        }
        if (profile is null && isAnyUnreadable) StartRoutine(SaveTrouble.TellUnreadable());
        onLoaded(profile ?? Import());
        isLoaded = true;
    }

    private IEnumerator Read(string path, Action<ProfileData?> onRead)
    {
        byte[] content;
        try
        {
            content = SaveEnvelope.Unwrap(File.ReadAllBytes(path));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            Log.Fault(error, path);
            yield break;
        }
        yield return SavedProfile.Decode(content, onRead);
    }

    /// <summary>The file must not be replaced by the next save: it may hold all that the player has.</summary>
    private static void SetAside(string path)
    {
        try
        {
            GameLogger.LogError($"{path} can't be read. It is kept as {SaveFiles.SetAside(path)}.", LogChannel.Persistent);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Fault(error, path);
        }
    }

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
