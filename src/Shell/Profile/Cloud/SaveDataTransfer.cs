using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Services;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Profile;

/// <summary>
/// Keeps a copy of the profile with the player's account. At start-up, whenever the player signs in, and when another machine has written meanwhile, the copy is
/// read, and <see cref="ProfileComparison"/> says which of the two profiles is played; where both were played on the player chooses. Nothing is written to the
/// cloud before that is settled, and nothing over a copy that wasn't looked at.
/// </summary>
public sealed class SaveDataTransfer : SingleBehaviour<SaveDataTransfer>, IInitializableSystem, ICloudLogger, IDebugLogger
{
    public const string CloudFileName = "profile";

    private ICloudSaves? cloudSaves;
    private bool isNewFolder, isSigningIn, isLoading, isCloudSaveRead, isWriteAllowed, isTold;

    /// <summary>The player is being asked to sign in.</summary>
    public static event Action? SignInStarted;

    /// <summary>Whether there was a copy, and whether it is played with now.</summary>
    public static event Action<bool, bool>? CloudSyncCompleted;

    public string SystemName => "SaveDataTransfer";

    /// <summary>The first look at the cloud is over, whatever it has brought.</summary>
    public bool IsInitialized { get; private set; }

    public bool IsAuthenticated => cloudSaves is { IsAuthenticated: true };

    /// <summary>The copy was taken in place of this machine's profile when it was looked at last.</summary>
    public bool IsCloudProfileApplied { get; private set; }

    /// <summary>The player is choosing between two profiles. Until then neither may be written.</summary>
    public bool IsChoosing { get; private set; }

    /// <summary>The account's id, once its copy was read.</summary>
    public string? CloudPlayerId { get; private set; }

    /// <summary>The copy as it was read last.</summary>
    public ProfileData? CloudProfile { get; private set; }

    /// <summary>A rival is looked for, there is a duel, its result is shown, or the way there or back. Nothing may take the player away from there.</summary>
    private static bool IsInDuel =>
        SceneLoader.CurrentScene == SceneId.Round || Stage.Current.Scenes.Active.Name is nameof(SceneId.Round) or nameof(SceneId.SceneLoader)
        || UiController.IsPageShown(UiController.VersusScreen);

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
        (isNewFolder, isSigningIn, isCloudSaveRead, isWriteAllowed, isTold) = (true, false, false, false, false);
        (CloudPlayerId, CloudProfile) = (null, null);
        SaveProvider.IsConflictResolved = false;
        return true;
    }

    /// <summary>Also reads the copy. <see cref="CloudSyncCompleted"/> tells the end.</summary>
    public void SignIn(bool silent)
    {
        if (cloudSaves is not { IsAuthenticated: false } asked || isSigningIn) return;
        isSigningIn = true;
        SignInStarted.Raise();
        asked.SignIn(silent, success =>
        {
            if (asked == cloudSaves) OnSignedIn(success);           // else the player has chosen another folder meanwhile
        });
    }

    /// <summary>Looks what other machines have saved meanwhile. <see cref="CloudSyncCompleted"/> tells the end.</summary>
    public void LoadFromCloud()
    {
        if (!IsAuthenticated || isLoading) return;
        isLoading = true;
        IsCloudProfileApplied = false;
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
            onComplete?.Invoke(true);
            // The drive wasn't there, or didn't answer, when it was asked first.
            if (IsAuthenticated) TryLoadFromCloud();
            else if (ClientSettings.Current.CloudFolder != "") SignIn(silent: true);
            return Task.CompletedTask;
        }
        this.LogCloud($"Saving progress to the cloud... filename: {CloudFileName}");
        var time = profile.SaveTime;
        return cloudSaves!.SaveToCloud(SaveProvider.GetEncodedProfile(), result =>
        {
            this.LogCloud(result switch { CloudWrite.Done => "Game saved Success", CloudWrite.Failed => "Error saving game", _ => "Another machine has played on." });
            if (result == CloudWrite.Done) profile.CopyTime = time;
            if (result == CloudWrite.Overtaken) LoadFromCloud();
            onComplete?.Invoke(result != CloudWrite.Failed);
        });
    }

    /// <summary>Goes on with the copy from the cloud.</summary>
    public void ApplyCloudProfile()
    {
        this.LogDebug("Profile from cloud applied");
        if (!ProfileManager.Profile.IsTutorCompleted) GameFlow.AbortTutorialStep();
        var former = ProfileManager.Profile;
        if (former.IsBegun) SaveProvider.Keep(former, IsChoosing);
        if (IsChoosing) CloudProfile!.Lineage.TakeThePlaceOf(former.Lineage);
        ProfileManager.ApplyCloudProfile(CloudProfile!);
        if (SceneLoader.CurrentScene != SceneId.EntryPoint) SceneLoader.ReloadStart();
        if (Localization.Exists) Localization.I.SetLanguage(ProfileManager.Profile.Lang);
        Settle(isCloudApplied: true);
    }

    /// <summary>Goes on with the profile of this machine.</summary>
    public void ApplyLocalProfile()
    {
        this.LogDebug("Local profile applied");
        if (IsChoosing)
        {
            SaveProvider.Keep(CloudProfile!, isChosenAgainst: true);
            ProfileManager.Profile.Lineage.TakeThePlaceOf(CloudProfile!.Lineage);
        }
        Settle(isCloudApplied: false);
    }

    protected override void Construct() { }

    protected override void CleanUp() { }

    private void OnSignedIn(bool success)
    {
        isSigningIn = false;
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
        var (local, copy) = (ProfileManager.Profile, CloudProfile!);
        var choice = ProfileComparison.Choose(local, copy, SaveProvider.IsConflictResolved);
        this.LogDebug($"SaveDataTransfer:: CheckConflictSaves:: {choice}");
        if (choice is ProfileChoice.Copy or ProfileChoice.Ask && local.IsBegun && IsInDuel) StartRoutine(LookLater());
        else if (choice == ProfileChoice.Ask) LetPlayerChoose();
        else
        {
            if (choice == ProfileChoice.Copy) TakeCopy(isNews: local.IsBegun && local.Lineage.Last != copy.Lineage.Last);
            if (choice == ProfileChoice.Local) ApplyLocalProfile();
            if (choice == ProfileChoice.Leave) isWriteAllowed = false;
            AuthCompleted(isDataLoaded: true);
        }
    }

    /// <summary>By then other machines may have written once more, so the copy is read anew.</summary>
    private IEnumerator LookLater()
    {
        while (IsInDuel) yield return null;
        isLoading = false;
        LoadFromCloud();
    }

    private void TakeCopy(bool isNews)
    {
        ApplyCloudProfile();
        if (isNews && !UnreadableSaveNotice.IsDue) StartRoutine(SaveTrouble.TellPlayedElsewhere());
    }

    private void LetPlayerChoose()
    {
        IsChoosing = true;
        OverlayPopupController.I.ShowPopup(OverlayPopupType.ResolveConflictSaves, (Action)(() =>
        {
            IsChoosing = false;
            AuthCompleted(isDataLoaded: true);
            SaveToCloud();
        }));
    }

    private void Settle(bool isCloudApplied)
    {
        IsCloudProfileApplied = isCloudApplied;
        isWriteAllowed = true;
        ProfileManager.Profile.CopyTime = CloudProfile!.SaveTime;
        SaveProvider.IsConflictResolved = true;
        SaveProvider.SetPlayerId(CloudPlayerId);
        SaveProvider.Save(withCloud: false);
    }

    private void AuthCompleted(bool isDataLoaded)
    {
        this.LogDebug($"SaveDataTransfer:: AuthCompleted:: IsDataLoaded = {isDataLoaded}");
        IsInitialized = true;
        isLoading = isNewFolder = false;
        CloudSyncCompleted?.Invoke(isDataLoaded, IsCloudProfileApplied);
    }
}
