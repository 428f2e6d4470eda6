using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Services;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>
/// Keeps a copy of the profile with the player's account. At start-up, and whenever the player signs in, the copy is read and the newer of the two profiles is
/// played; where they can't be compared the player chooses. Nothing is written to the cloud before that is settled, and nothing over the copy of another
/// machine that has played on meanwhile, so no copy is replaced unseen.
/// </summary>
public sealed class SaveDataTransfer : SingleBehaviour<SaveDataTransfer>, IInitializableSystem, ICloudLogger, IDebugLogger
{
    public const string CloudFileName = "profile";

    private ICloudSaves? cloudSaves;
    private bool isNewFolder, isLoading, isCloudSaveRead, isCloudProfileApplied, isWriteAllowed, isTold;

    /// <summary>The player is being asked to sign in.</summary>
    public static event Action? SignInStarted;

    /// <summary>Whether there was a copy, and whether it is played with now.</summary>
    public static event Action<bool, bool>? CloudSyncCompleted;

    public string SystemName => "SaveDataTransfer";

    /// <summary>The first look at the cloud is over, whatever it has brought.</summary>
    public bool IsInitialized { get; private set; }

    public bool IsAuthenticated => cloudSaves is { IsAuthenticated: true };

    /// <summary>The player is choosing between two profiles. Until then neither may be written.</summary>
    public bool IsChoosing { get; private set; }

    /// <summary>The account's id, once its copy was read.</summary>
    public string? CloudPlayerId { get; private set; }

    /// <summary>The copy as it was read last.</summary>
    public ProfileData? CloudProfile { get; private set; }

    public void Initialize()
    {
        AnalyticsAggregator.LogOneTimeEvent(AnalyticsEventType.SaveDataTransferInitializing);
        cloudSaves = new FolderCloudSaves(this, ClientSettings.Current.CloudFolder);
        SignIn(silent: true);
    }

    /// <summary>From now on the copy lies in another folder, or in none. Sign in then: the player is asked before one game takes the place of another.</summary>
    /// <returns>False while the former copy is being read.</returns>
    public bool UseFolder(string folder)
    {
        if (isLoading || IsChoosing) return false;
        ClientSettings.ChooseCloudFolder(folder);
        cloudSaves = new FolderCloudSaves(this, folder);
        (isNewFolder, isCloudSaveRead, isWriteAllowed, isTold) = (true, false, false, false);
        (CloudPlayerId, CloudProfile) = (null, null);
        return true;
    }

    /// <summary>Also reads the copy. <see cref="CloudSyncCompleted"/> tells the end.</summary>
    public void SignIn(bool silent)
    {
        if (cloudSaves is null || IsAuthenticated) return;
        SignInStarted.Raise();
        cloudSaves.SignIn(silent, OnSignedIn);
    }

    /// <summary>Looks what other machines have saved meanwhile. <see cref="CloudSyncCompleted"/> tells the end.</summary>
    public void LoadFromCloud()
    {
        if (!IsAuthenticated || isLoading) return;
        isLoading = true;
        isCloudProfileApplied = false;
        this.LogCloud("Loading game progress from the cloud.");
        cloudSaves!.LoadFromCloud(OnCloudDataRead);
    }

    /// <summary>Unless it was read already. The tutorial asks, so that nobody who has a profile has to learn all that again.</summary>
    public void TryLoadFromCloud()
    {
        if (!isCloudSaveRead) LoadFromCloud();
    }

    /// <param name="onComplete">False only if the copy should have been written and was not.</param>
    /// <inheritdoc cref="ICloudSaves.SaveToCloud"/>
    public Task SaveToCloud(Action<bool>? onComplete = null)
    {
        var profile = ProfileManager.Profile;
        if (isLoading || !isWriteAllowed || !IsAuthenticated || !ProfileManager.IsCloudSaveAllowed)
        {
            this.LogCloud(IsAuthenticated ? "The copy in the cloud stays as it is." : "Not authenticated!");
            profile.IsAheadOfCopy |= !IsAuthenticated || (!isWriteAllowed && !isLoading);
            onComplete?.Invoke(true);
            // The drive didn't answer when it was asked first.
            if (IsAuthenticated && SceneLoader.CurrentScene != SceneId.Round) TryLoadFromCloud();
            return Task.CompletedTask;
        }
        this.LogCloud($"Saving progress to the cloud... filename: {CloudFileName}");
        var time = profile.SaveTime;
        profile.CopiesUnderWay.Add(time);
        return cloudSaves!.SaveToCloud(SaveProvider.GetEncodedProfile(), result =>
        {
            this.LogCloud(result switch { CloudWrite.Done => "Game saved Success", CloudWrite.Failed => "Error saving game", _ => "Another machine has played on." });
            profile.CopiesUnderWay.Remove(time);
            if (result == CloudWrite.Done) (profile.CopyTime, profile.IsAheadOfCopy) = (time, false);
            if (result == CloudWrite.Failed) profile.IsAheadOfCopy = true;
            // A duel is played to its end; the next page asks again.
            if (result == CloudWrite.Overtaken && SceneLoader.CurrentScene != SceneId.Round) LoadFromCloud();
            onComplete?.Invoke(result != CloudWrite.Failed);
        });
    }

    /// <summary>Goes on with the copy from the cloud.</summary>
    public void ApplyCloudProfile()
    {
        this.LogDebug("Profile from cloud applied");
        if (!ProfileManager.Profile.IsTutorCompleted) GameFlow.AbortTutorialStep();
        SaveProvider.KeepLocalProfile();
        ProfileManager.ApplyCloudProfile(CloudProfile!);
        if (SceneLoader.CurrentScene != SceneId.EntryPoint) SceneLoader.ReloadStart();
        if (Localization.Exists) Localization.I.SetLanguage(ProfileManager.Profile.Lang);
        Settle(isCloudApplied: true);
    }

    /// <summary>Goes on with the profile of this machine.</summary>
    public void ApplyLocalProfile()
    {
        this.LogDebug("Local profile applied");
        Settle(isCloudApplied: false);
    }

    protected override void Construct() { }

    protected override void CleanUp() { }

    private void OnSignedIn(bool success)
    {
        this.LogCloud(success ? "We're signed in." : "Oh... we're not signed in.");
        if (success) LoadFromCloud();
        else AuthCompleted(isDataLoaded: false);
    }

    private void OnCloudDataRead(byte[]? data)
    {
        this.LogCloud(data is null ? "Error reading game" : "SaveGameLoaded:: Success");
        isCloudSaveRead |= data is not null;
        if (data is { Length: > 0 }) StartRoutine(SavedProfile.Decode(data, OnProfileDecoded));
        else
        {
            if (data is not null) BeginCopy();
            AuthCompleted(isDataLoaded: false);
        }
    }

    /// <summary>The account has no copy yet: it gets this profile's, if that belongs to nobody else or the player has just chosen the place.</summary>
    private void BeginCopy()
    {
        this.LogCloud("No data saved to the cloud yet...");
        isWriteAllowed = true;
        if (!isNewFolder && !string.IsNullOrEmpty(ProfileManager.Profile.PlayerId)) return;
        SaveProvider.SetPlayerId(cloudSaves!.GetUserId());
        SaveProvider.Save(withCloud: false);
    }

    private void OnProfileDecoded(ProfileData? profile)
    {
        CloudPlayerId = cloudSaves!.GetUserId();
        CloudProfile = profile;
        if (profile is not null) CheckConflictSaves();
        else
        {
            RefuseCopy();
            AuthCompleted(isDataLoaded: false);
        }
    }

    /// <summary>It may come from a later version of the game on another machine, so it stays where it is, and the player is told once.</summary>
    private void RefuseCopy()
    {
        isWriteAllowed = false;
        this.LogCloudError("The copy in the cloud can't be read. It stays as it is.");
        if (!isTold) StartRoutine(SaveTrouble.Tell(SaveTrouble.UnreadableCopy, ""));
        isTold = true;
    }

    private void CheckConflictSaves()
    {
        this.LogDebug("SaveDataTransfer:: CheckConflictSaves");
        var local = ProfileManager.Profile;
        bool isNobodys = string.IsNullOrEmpty(local.PlayerId), isBegun = local.CurrentTutorStep > 0 || local.IsTutorCompleted;
        if (isNewFolder && isBegun && local.PlayerId != CloudPlayerId) LetPlayerChoose();
        else if (isNobodys && !isNewFolder && SaveProvider.IsConflictResolved) AuthCompleted(isDataLoaded: true);       // the player has begun anew since
        else if (isNobodys && ProfileManager.IsCloudSaveAllowed) LetPlayerChoose();
        else if (isNobodys || !isBegun || local.PlayerId != CloudPlayerId) Take(ApplyCloudProfile);
        else if (GoesOnFrom(local, CloudProfile!)) Take(ApplyLocalProfile);
        else if (local.IsAheadOfCopy || CloudProfile!.SaveTime < local.CopyTime) LetPlayerChoose();    // both machines were played on
        else
        {
            Take(ApplyCloudProfile);
            StartRoutine(SaveTrouble.TellPlayedElsewhere());
        }
    }

    /// <summary>Whether all that is in the copy is in the profile, too. Before profiles remembered their copy, only the times told.</summary>
    private static bool GoesOnFrom(ProfileData local, ProfileData copy) =>
        copy.SaveTime == local.SaveTime || copy.SaveTime == local.CopyTime || local.CopiesUnderWay.Contains(copy.SaveTime)
        || (local.CopyTime.IsMinValue() && local.SaveTime > copy.SaveTime);

    private void Take(Action apply)
    {
        apply();
        AuthCompleted(isDataLoaded: true);
    }

    private void LetPlayerChoose()
    {
        if (!Templates.Exists(SettingsProvider.GetOverlayPopupSettings().GetPopup(OverlayPopupType.ResolveConflictSaves) ?? ""))
        {
            this.LogCloudError("Nobody can ask the player which profile to keep, so both stay as they are.");
            AuthCompleted(isDataLoaded: true);
            return;
        }
        IsChoosing = true;
        OverlayPopupController.I.ShowPopup(OverlayPopupType.ResolveConflictSaves, (Action)(() =>
        {
            IsChoosing = false;
            AuthCompleted(isDataLoaded: true);
        }));
    }

    private void Settle(bool isCloudApplied)
    {
        isCloudProfileApplied = isCloudApplied;
        isWriteAllowed = true;
        ProfileManager.Profile.CopyTime = CloudProfile!.SaveTime;
        ProfileManager.Profile.CopiesUnderWay.Clear();
        ProfileManager.Profile.IsAheadOfCopy &= !isCloudApplied;
        SaveProvider.IsConflictResolved = true;
        SaveProvider.SetPlayerId(CloudPlayerId);
        SaveProvider.Save(withCloud: false);
    }

    private void AuthCompleted(bool isDataLoaded)
    {
        this.LogDebug($"SaveDataTransfer:: AuthCompleted:: IsDataLoaded = {isDataLoaded}");
        IsInitialized = true;
        isLoading = isNewFolder = false;
        CloudSyncCompleted?.Invoke(isDataLoaded, isCloudProfileApplied);
    }
}
