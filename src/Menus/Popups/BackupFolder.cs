using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Services;
using Tamsel.UI;

namespace Kelthorn.Menus;

/// <summary>The folder in which a second copy of the player's progress lies: he chooses it, and what is there already is looked at once.</summary>
internal static class BackupFolder
{
    private static Task<string?>? dialog;

    /// <summary>Empty if there is none.</summary>
    public static string Folder => ClientSettings.Current.CloudFolder;

    /// <summary>The system has shown that it can't ask for a folder, so the player writes where it is.</summary>
    public static bool IsWritten { get; private set; }

    /// <summary>The player may close the popup that he asked from while the system's dialog is open.</summary>
    public static void Choose()
    {
        if (dialog is { IsCompleted: false }) return;
        dialog = Stage.Current.Platform.ChooseFolder(Folder);
        SaveDataTransfer.I.StartRoutine(Wait(dialog));
    }

    /// <param name="folder">Empty to have no second copy any more; the one that is there stays.</param>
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
            if (isCloudApplied) return;                     // the menus are made anew behind a cover
            UITransitionEffect.I.HideLoading();
            if (transfer.IsAuthenticated) SaveProvider.Save(withCloud: true);
            else UiController.Open(CloudInfoPopup.PageName);
        }
    }

    private static IEnumerator Wait(Task<string?> dialog)
    {
        while (!dialog.IsCompleted) yield return null;
        IsWritten = dialog.Result is null;
        if (IsWritten) UiController.Open(CloudInfoPopup.PageName);
        else if (dialog.Result != "") Use(dialog.Result!);
    }
}
