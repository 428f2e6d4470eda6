using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Menus;

/// <summary>
/// Shows where and when the player's progress was last backed up. The player can choose another folder or stop making backups.
/// </summary>
public sealed class CloudInfoPopup : Script
{
    public const string PageName = "CloudInfoPopup";

    private const float Width = 960;

    private readonly Parts parts;

    private CloudInfoPopup(Parts parts)
    {
        this.parts = parts;
        parts.Folder.IsPlain = true;
        parts.Field.Submitted += _ => UseTypedFolder();
        parts.Choose.Clicked += ChooseFolder;
        parts.Stop.Clicked += Stop;
    }

    private static bool HasFolder => BackupFolder.Folder != "";

    public static void Build(PageMaker make, UiController pages)
    {
        var popup = make.Popup(pages, PageName, "lbl_cloud_title", Width);
        var text = make.MultilineText(popup.Card, "lbl_cloud_text");
        var folder = make.Paper.Text(popup.Card, "", color: make.World.Ink);
        var lastWritten = make.MultilineText(popup.Card, "lbl_cloud_written", 23);
        var field = make.Field(popup.Card, "lbl_saves_cloud");
        var answers = PageMaker.ButtonRow(popup.Card);
        Button choose = make.RowButton(answers, "lbl_cloud_other"), stop = make.RowButton(answers, "lbl_cloud_stop");
        var chooseText = choose.Object.GetInChildren<Label>(includeInactive: true)!;
        popup.Object.Add(new CloudInfoPopup(new(popup.Title, text, folder, lastWritten, field, choose, chooseText, stop)));
    }

    protected override void OnEnabled()
    {
        parts.Field.Text = BackupFolder.Folder;
        Refresh();
    }

    /// <summary>Refreshes the popup every frame, because a new backup may be written while it is open.</summary>
    protected override void OnFrame() => Refresh();

    private void Refresh()
    {
        bool isAvailable = SaveDataTransfer.I.IsAuthenticated, mustTypePath = BackupFolder.MustTypePath;
        var copyTime = ProfileManager.Profile.CopyTime;

        SetText(parts.Title, isAvailable ? "lbl_cloud_title" : "lbl_cloud");
        SetText(parts.Text, HasFolder && !isAvailable ? "lbl_cloud_missing" : "lbl_cloud_text");
        parts.Folder.Text = BackupFolder.Folder;
        parts.Folder.Object.SetActive(HasFolder && !mustTypePath);

        if (isAvailable) SetText(parts.LastWritten, "lbl_cloud_written", SaveSummary.FormatTime(copyTime));
        parts.LastWritten.Object.SetActive(isAvailable && !copyTime.IsMinValue());
        parts.Field.Transform.Parent!.Object.SetActive(mustTypePath);

        SetText(parts.ChooseText, HasFolder ? "lbl_cloud_other" : "lbl_cloud_choose");
        parts.Stop.Object.SetActive(HasFolder);
        bool needsFolder = !HasFolder || !isAvailable;
        PaperControls.SetGold(parts.Choose, needsFolder);   // gold marks the next step
    }

    private static void SetText(Label label, string key, params string[] values)
    {
        var item = label.Object.Get<LocalizationItem>()!;
        if (item.Key != key || !item.Values.SequenceEqual(values)) LocalizationItem.Set(label, key, values);
    }

    private void ChooseFolder()
    {
        if (BackupFolder.MustTypePath) UseTypedFolder();
        else BackupFolder.Choose();
    }

    /// <summary>
    /// Switches to the folder path that the player has typed. If the path is empty or already in use, focuses the text field instead.
    /// </summary>
    private void UseTypedFolder()
    {
        string folder = ExpandPath(parts.Field.Text.Trim());
        bool isInUse = folder == BackupFolder.Folder && SaveDataTransfer.I.IsAuthenticated;
        if (folder == "" || isInUse) parts.Field.StartEditing();
        else BackupFolder.Use(folder);
    }

    /// <summary>
    /// Converts a typed path into an absolute one. Relative paths are resolved against the user's home folder, and a leading ~ stands for
    /// that folder.
    /// </summary>
    private static string ExpandPath(string typedPath)
    {
        if (typedPath == "") return "";
        string home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        bool hasTilde = typedPath is "~" or ['~', '/', ..];
        return Path.Combine(home, hasTilde ? typedPath[1..].TrimStart('/') : typedPath);
    }

    private static void Stop()
    {
        BackupFolder.Use("");
        UiController.Close(PageName);
    }

    private sealed record Parts(Label Title, Label Text, Label Folder, Label LastWritten, TextField Field, Button Choose, Label ChooseText, Button Stop);
}
