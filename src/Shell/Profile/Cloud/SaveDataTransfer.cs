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
/// Keeps a copy of the profile in the player's cloud account. The copy is read at start-up, when the player signs in, and when another
/// machine has changed it. <see cref="ProfileComparison"/> then decides which profile to continue with. If each contains progress that the
/// other lacks, the player chooses. Until then, nothing is written to the cloud. A copy that hasn't been read is never replaced.
/// </summary>
public sealed class SaveDataTransfer : SingleBehaviour<SaveDataTransfer>, IInitializableSystem, ICloudLogger, IDebugLogger
{
    public const string CloudFileName = "profile";

    private ICloudSaves? cloudSaves;

    /// <summary>Whether the player has changed the cloud folder since the last attempt to read the cloud copy.</summary>
    private bool isNewFolder;

    private bool isSigningIn;
    private bool isLoading;

    /// <summary>Whether the cloud copy has been read, or found not to exist.</summary>
    private bool isCloudSaveRead;

    /// <summary>Whether the cloud copy may be replaced. False until it has been compared with the local profile.</summary>
    private bool isWriteAllowed;

    /// <summary>Whether the player has been told that the cloud copy can't be read.</summary>
    private bool isRefusalReported;

    /// <summary>Raised when the game starts signing the player in.</summary>
    public static event Action? SignInStarted;

    /// <summary>
    /// Raised after an attempt to sign in or to read the cloud copy. The first argument is whether a valid copy was read, and the second is
    /// whether it replaced the local profile.
    /// </summary>
    public static event Action<bool, bool>? CloudSyncCompleted;

    public string SystemName => "SaveDataTransfer";

    /// <summary>Whether the first attempt to read the cloud copy has finished, successfully or not.</summary>
    public bool IsInitialized { get; private set; }

    public bool IsAuthenticated => cloudSaves is { IsAuthenticated: true };

    /// <summary>Whether the cloud copy replaced the local profile when the copy was last read.</summary>
    public bool IsCloudProfileApplied { get; private set; }

    /// <summary>
    /// Whether the player is being asked to choose between the local profile and the cloud copy. Neither may be replaced until the player
    /// has decided.
    /// </summary>
    public bool IsChoosing { get; private set; }

    /// <summary>
    /// Whether the cloud folder can be changed now. False while the old copy is being read, while the player is choosing between two
    /// profiles, and during a duel.
    /// </summary>
    public bool CanChangeFolder => !isLoading && !IsChoosing && !IsInDuel;

    /// <summary>ID of the player's cloud account, or null if no cloud copy has been read yet.</summary>
    public string? CloudPlayerId { get; private set; }

    /// <summary>Profile from the most recently read cloud copy, or null if there is none or it is unreadable.</summary>
    public ProfileData? CloudProfile { get; private set; }

    /// <summary>
    /// Whether the player is searching for an opponent, in a duel, on its result page, or in a transition between them. Nothing may
    /// interrupt that.
    /// </summary>
    private static bool IsInDuel =>
        SceneLoader.CurrentScene == SceneId.Round || Stage.Current.Scenes.Active.Name is nameof(SceneId.Round) or nameof(SceneId.SceneLoader)
        || UiController.IsPageShown(UiController.VersusScreen);

    public void Initialize()
    {
        AnalyticsAggregator.LogOneTimeEvent(AnalyticsEventType.SaveDataTransferInitializing);
        Listen(() => SceneLoader.SceneUnloading += PostponeChoice, () => SceneLoader.SceneUnloading -= PostponeChoice);
        cloudSaves = new FolderCloudSaves(this, ClientSettings.Current.CloudFolder);
        SignIn(silent: true);
    }

    /// <summary>
    /// Switches to another folder for the cloud copy. Only call this while <see cref="CanChangeFolder"/> is true. Call <see cref="SignIn"/>
    /// afterwards to compare the local profile with the copy there.
    /// </summary>
    /// <param name="folder">Path of the folder, or an empty string to stop using the cloud.</param>
    public void UseFolder(string folder)
    {
        cloudSaves = new FolderCloudSaves(this, folder);
        isNewFolder = true;
        isSigningIn = false;
        isCloudSaveRead = false;
        isWriteAllowed = false;
        isRefusalReported = false;
        CloudPlayerId = null;
        CloudProfile = null;
        IsCloudProfileApplied = false;
        SaveProvider.IsConflictResolved = false;
    }

    /// <summary>Signs the player in to the cloud, reads the cloud copy, and then raises <see cref="CloudSyncCompleted"/>.</summary>
    public void SignIn(bool silent)
    {
        if (cloudSaves is not { IsAuthenticated: false } saves || isSigningIn) return;
        isSigningIn = true;
        SignInStarted.Raise();
        saves.SignIn(silent, success =>
        {
            if (saves == cloudSaves) OnSignedIn(success);   // otherwise, the player has chosen another folder in the meantime
        });
    }

    /// <summary>
    /// Reads the cloud copy again in case another machine has changed it, and then raises <see cref="CloudSyncCompleted"/>.
    /// </summary>
    public void LoadFromCloud()
    {
        if (!IsAuthenticated || isLoading) return;
        isLoading = true;
        IsCloudProfileApplied = false;
        this.LogCloud("Loading game progress from the cloud.");
        cloudSaves!.LoadFromCloud(OnCloudDataRead);
    }

    /// <summary>
    /// Reads the cloud copy if this hasn't succeeded yet. The tutorial calls this so that returning players don't have to repeat it.
    /// </summary>
    public void TryLoadFromCloud()
    {
        if (!isCloudSaveRead) LoadFromCloud();
    }

    /// <summary>Replaces the cloud copy with the current profile. Does nothing if the copy may not be replaced at the moment.</summary>
    /// <param name="onComplete">
    /// Called afterwards, with false if there was an error. Also called with true if the copy may not be replaced.
    /// </param>
    /// <returns>
    /// A task that completes when the copy has been written. Unlike the callback, it completes even if the game loop has stopped.
    /// </returns>
    public Task SaveToCloud(Action<bool>? onComplete = null)
    {
        var profile = ProfileManager.Profile;
        if (isLoading || !isWriteAllowed || !IsAuthenticated || !ProfileManager.IsCloudSaveAllowed)
        {
            this.LogCloud(IsAuthenticated ? "The cloud copy isn't replaced." : "Not authenticated!");
            onComplete?.Invoke(true);

            // The drive may not have been available earlier, so try again.
            if (IsAuthenticated) TryLoadFromCloud();
            else if (ClientSettings.Current.CloudFolder != "") SignIn(silent: true);
            return Task.CompletedTask;
        }

        this.LogCloud($"Saving progress to the cloud... filename: {CloudFileName}");
        var time = profile.SaveTime;
        return cloudSaves!.SaveToCloud(SaveProvider.GetEncodedProfile(), result =>
        {
            this.LogCloud(result switch
            {
                CloudWriteResult.Done => "Game saved Success",
                CloudWriteResult.Failed => "Error saving game",
                _ => "Another machine has changed the cloud copy.",
            });
            if (result == CloudWriteResult.Done) profile.CopyTime = time;
            if (result == CloudWriteResult.Overtaken) LoadFromCloud();
            onComplete?.Invoke(result != CloudWriteResult.Failed);
        });
    }

    /// <summary>Switches to the profile from the cloud copy. The local profile is archived in a separate file.</summary>
    public void ApplyCloudProfile()
    {
        this.LogDebug("Profile from cloud applied");
        if (!ProfileManager.Profile.IsTutorCompleted) GameFlow.AbortTutorialStep();

        var former = ProfileManager.Profile;
        if (former.IsBegun) SaveProvider.Archive(former, IsChoosing);
        if (IsChoosing) CloudProfile!.Lineage.Supersede(former.Lineage);

        ProfileManager.ApplyCloudProfile(CloudProfile!);
        Stage.Platform.FrameRate = ProfileManager.Profile.TargetFPS;
        if (SceneLoader.CurrentScene != SceneId.EntryPoint) SceneLoader.ReloadStart();
        if (Localization.Exists)
        {
            Localization.I.SetLanguage(ProfileManager.Profile.Lang);
            Localization.I.RefreshItems();                  // some popups survive the reload
        }
        SaveDecision(isCloudApplied: true);
    }

    /// <summary>
    /// Continues with the local profile. If the player chose it over the cloud copy, the copy is archived in a separate file.
    /// </summary>
    public void ApplyLocalProfile()
    {
        this.LogDebug("Local profile applied");
        if (IsChoosing)
        {
            SaveProvider.Archive(CloudProfile!, isRejectedByPlayer: true);
            ProfileManager.Profile.Lineage.Supersede(CloudProfile!.Lineage);
        }
        SaveDecision(isCloudApplied: false);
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
        if (data is { Length: > 0 })
        {
            StartRoutine(SavedProfile.Decode(data, OnProfileDecoded));
        }
        else
        {
            if (data is not null) AllowFirstCopy();
            AuthCompleted(isDataLoaded: false);
        }
    }

    /// <summary>
    /// Allows writing to a cloud account that doesn't contain a copy yet. Links the profile to this account if it isn't linked to another
    /// one, or if the player has just chosen the folder.
    /// </summary>
    private void AllowFirstCopy()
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
        if (profile is not null)
        {
            CheckConflictSaves();
        }
        else
        {
            RefuseCopy();
            AuthCompleted(isDataLoaded: false);
        }
    }

    /// <summary>
    /// Prevents an unreadable cloud copy from being replaced, because it may come from a later version of the game. Tells the player once.
    /// </summary>
    private void RefuseCopy()
    {
        isWriteAllowed = false;
        this.LogCloudError("The cloud copy can't be read, so it isn't changed.");
        if (!isRefusalReported) StartRoutine(SaveTrouble.ShowError(SaveTrouble.UnreadableCopyKey, ""));
        isRefusalReported = true;
    }

    private void CheckConflictSaves()
    {
        var local = ProfileManager.Profile;
        var copy = CloudProfile!;
        var choice = ProfileComparison.Choose(local, copy, SaveProvider.IsConflictResolved);
        this.LogDebug($"SaveDataTransfer:: CheckConflictSaves:: {choice}");

        if (choice is ProfileChoice.Copy or ProfileChoice.Ask && local.IsBegun && IsInDuel)
        {
            StartRoutine(ReloadAfterDuel());
        }
        else if (choice == ProfileChoice.Ask)
        {
            LetPlayerChoose();
        }
        else
        {
            if (choice == ProfileChoice.Copy)
            {
                ApplyCopy(isFromElsewhere: local.IsBegun && local.Lineage.Last != copy.Lineage.Last);
            }
            if (choice == ProfileChoice.Local) ApplyLocalProfile();
            if (choice == ProfileChoice.Leave) isWriteAllowed = false;
            AuthCompleted(isDataLoaded: true);
        }
    }

    /// <summary>
    /// Waits for the duel to end and then reads the cloud copy again, because another machine may have changed it by then.
    /// </summary>
    private IEnumerator ReloadAfterDuel()
    {
        while (IsInDuel) yield return null;

        // Even if the copy can't be read now, nothing may replace it before the player has decided.
        isLoading = isCloudSaveRead = isWriteAllowed = false;
        LoadFromCloud();
    }

    /// <summary>Switches to the profile from the cloud copy.</summary>
    /// <param name="isFromElsewhere">Whether the copy contains progress from another machine. If so, the player is told.</param>
    private void ApplyCopy(bool isFromElsewhere)
    {
        ApplyCloudProfile();
        if (isFromElsewhere && !UnreadableSaveNotice.IsDue) StartRoutine(SaveTrouble.ShowPlayedElsewhere());
    }

    private void LetPlayerChoose()
    {
        IsChoosing = true;
        if (UITransitionEffect.Exists) UITransitionEffect.I.HideLoading(); // the player may have to close another popup first
        OverlayPopupController.I.ShowPopup(OverlayPopupType.ResolveConflictSaves, (Action)(() =>
        {
            IsChoosing = false;
            AuthCompleted(isDataLoaded: true);
            SaveToCloud();
        }));
    }

    /// <summary>Asks the player again in the next scene if they haven't chosen yet. The popup is destroyed with its scene.</summary>
    private void PostponeChoice()
    {
        if (!IsChoosing) return;
        IsChoosing = false;
        StartRoutine(ReloadAfterDuel());
    }

    /// <summary>Saves which of the two profiles was chosen, and allows the cloud copy to be replaced.</summary>
    private void SaveDecision(bool isCloudApplied)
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
