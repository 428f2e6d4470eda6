using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Services;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Menus;

/// <summary>
/// The folder for backups of the player's progress. If the player chooses a folder that already contains a backup, the game immediately
/// compares it with the current profile.
/// </summary>
internal static class BackupFolder
{
    private static Task<string?>? dialog;

    /// <summary>Waits until the most recently chosen folder can be used.</summary>
    private static Routine? pendingChange;

    /// <summary>Path of the backup folder, or an empty string if backups are turned off.</summary>
    public static string Folder => ClientSettings.Current.CloudFolder;

    /// <summary>Whether the player has to type the folder path because the system can't show a folder dialog.</summary>
    public static bool MustTypePath { get; private set; }

    /// <summary>
    /// Opens the system's folder dialog to choose the backup folder. The calling popup may close while the dialog is open.
    /// </summary>
    public static void Choose()
    {
        if (dialog is { IsCompleted: false }) return;
        dialog = Stage.Current.Platform.ChooseFolder(Folder);
        SaveDataTransfer.I.StartRoutine(WaitForDialog(dialog));
    }

    /// <summary>
    /// Switches to another backup folder and compares the current profile with any backup there. During a duel or a transition, or while
    /// the old backup is being read, this waits until the folder can be changed.
    /// </summary>
    /// <param name="folder">Path of the new folder, or an empty string to stop making backups. Existing backups aren't deleted.</param>
    public static void Use(string folder)
    {
        ClientSettings.ChooseCloudFolder(folder);           // already now, because the game may be closed while this waits
        var transfer = SaveDataTransfer.I;
        pendingChange?.Stop();                              // only the latest choice counts
        pendingChange = transfer.StartRoutine(Script.RunByConditionRoutine(CanChange, () => ChangeFolder(folder)));

        // During a transition, closing the loading screen would unblock input to the covered page.
        bool CanChange() => transfer.CanChangeFolder && UITransitionEffect.I is { IsShown: false, IsPlaying: false };
    }

    private static void ChangeFolder(string folder)
    {
        var transfer = SaveDataTransfer.I;
        bool wasSignedIn = transfer.IsAuthenticated;
        transfer.UseFolder(folder);
        if (folder == "")
        {
            if (wasSignedIn) AnalyticsAggregator.LogSignInStatusChanged(isSignedIn: false);
            return;
        }

        UITransitionEffect.I.ShowLoading(blockInput: true, "", obscure: false);
        SaveDataTransfer.CloudSyncCompleted += OnSignInCompleted;
        transfer.SignIn(silent: false);

        void OnSignInCompleted(bool isLoaded, bool isCloudApplied)
        {
            SaveDataTransfer.CloudSyncCompleted -= OnSignInCompleted;
            if (transfer.IsAuthenticated != wasSignedIn) AnalyticsAggregator.LogSignInStatusChanged(!wasSignedIn);
            if (isCloudApplied) return;                     // the game is reloading behind the loading screen
            UITransitionEffect.I.HideLoading();
            if (transfer.IsAuthenticated) SaveProvider.Save(withCloud: true);
            else UiController.Open(CloudInfoPopup.PageName);
        }
    }

    private static IEnumerator WaitForDialog(Task<string?> dialog)
    {
        while (!dialog.IsCompleted) yield return null;
        MustTypePath = dialog.Result is null;
        if (MustTypePath) UiController.Open(CloudInfoPopup.PageName);
        else if (dialog.Result != "") Use(dialog.Result!);
    }
}
