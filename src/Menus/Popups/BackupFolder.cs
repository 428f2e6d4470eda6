using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Services;
using Tamsel.UI;

namespace Kelthorn.Menus;

/// <summary>
/// The folder with the backup of the player's progress. If the player chooses a folder that already contains a backup, the game reads it
/// immediately.
/// </summary>
internal static class BackupFolder
{
    private static Task<string?>? dialog;

    /// <summary>Path of the folder, or an empty string if there is no backup.</summary>
    public static string Folder => ClientSettings.Current.CloudFolder;

    /// <summary>Whether the player has to type the path, because the system can't show a folder dialog.</summary>
    public static bool MustTypePath { get; private set; }

    /// <summary>Lets the player choose the folder in the system's dialog. The popup that called this may close in the meantime.</summary>
    public static void Choose()
    {
        if (dialog is { IsCompleted: false }) return;
        dialog = Stage.Current.Platform.ChooseFolder(Folder);
        SaveDataTransfer.I.StartRoutine(WaitForDialog(dialog));
    }

    /// <summary>Switches to another folder and compares the profile with the backup there.</summary>
    /// <param name="folder">Path of the new folder, or an empty string to stop making backups. Existing backups aren't deleted.</param>
    public static void Use(string folder)
    {
        var transfer = SaveDataTransfer.I;
        bool wasSignedIn = transfer.IsAuthenticated;
        if (!transfer.UseFolder(folder)) return;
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
