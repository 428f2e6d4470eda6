using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Menus;

/// <summary>Where the second copy of the player's progress lies, and when it was last written. He can choose another place, or have none.</summary>
public sealed class CloudInfoPopup : Script
{
    public const string PageName = "CloudInfoPopup";

    private const float Width = 960;

    private readonly Parts parts;

    private CloudInfoPopup(Parts parts)
    {
        this.parts = parts;
        parts.Folder.IsPlain = true;
        parts.Field.Submitted += _ => TakeWritten();
        parts.Other.Clicked += ChooseOther;
        parts.Stop.Clicked += Stop;
    }

    private static bool HasFolder => BackupFolder.Folder != "";

    public static void Build(PageMaker make, UiController pages)
    {
        var popup = make.Popup(pages, PageName, "lbl_cloud_title", Width);
        var text = make.Sentence(popup.Card, "lbl_cloud_text");
        var folder = make.Paper.Text(popup.Card, "", color: make.World.Ink);
        var written = make.Sentence(popup.Card, "lbl_cloud_written", 23);
        var field = make.Field(popup.Card, "lbl_saves_cloud");
        var answers = PageMaker.Answers(popup.Card);
        Button other = make.Answer(answers, "lbl_cloud_other"), stop = make.Answer(answers, "lbl_cloud_stop");
        popup.Object.Add(new CloudInfoPopup(new(popup.Title, text, folder, written, field, other, other.Object.GetInChildren<Label>(inactiveToo: true)!, stop)));
    }

    protected override void OnEnabled()
    {
        parts.Field.Text = BackupFolder.Folder;
        Refresh();
    }

    /// <summary>The copy is written while he looks at it.</summary>
    protected override void OnFrame() => Refresh();

    private void Refresh()
    {
        bool isThere = SaveDataTransfer.I.IsAuthenticated, isWritten = BackupFolder.IsWritten;
        var time = ProfileManager.Profile.CopyTime;
        Write(parts.Title, isThere ? "lbl_cloud_title" : "lbl_cloud");
        Write(parts.Text, HasFolder && !isThere ? "lbl_cloud_missing" : "lbl_cloud_text");
        parts.Folder.Text = BackupFolder.Folder;
        parts.Folder.Object.SetActive(HasFolder && !isWritten);
        if (isThere) Write(parts.Written, "lbl_cloud_written", SaveSummary.Write(time));
        parts.Written.Object.SetActive(isThere && !time.IsMinValue());
        parts.Field.Transform.Parent!.Object.SetActive(isWritten);
        Write(parts.OtherText, HasFolder ? "lbl_cloud_other" : "lbl_cloud_choose");
        parts.Stop.Object.SetActive(HasFolder);
        PaperControls.SetGold(parts.Other, !HasFolder || !isThere);                     // who has a good one needs no next step
    }

    private static void Write(Label label, string key, params string[] values)
    {
        var item = label.Object.Get<LocalizationItem>()!;
        if (item.Key != key || !item.Values.SequenceEqual(values)) LocalizationItem.Set(label, key, values);
    }

    private void ChooseOther()
    {
        if (BackupFolder.IsWritten) TakeWritten();
        else BackupFolder.Choose();
    }

    /// <summary>As long as it says nothing new, he is asked to write.</summary>
    private void TakeWritten()
    {
        string folder = Locate(parts.Field.Text.Trim());
        if (folder == "" || (folder == BackupFolder.Folder && SaveDataTransfer.I.IsAuthenticated)) parts.Field.StartEditing();
        else BackupFolder.Use(folder);
    }

    /// <summary>What doesn't say where it begins, or says it with a tilde, begins at the player's home.</summary>
    private static string Locate(string written) =>
        written == "" ? "" : Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), written is "~" or ['~', '/', ..] ? written[1..].TrimStart('/') : written);

    private static void Stop()
    {
        BackupFolder.Use("");
        UiController.Close(PageName);
    }

    private sealed record Parts(Label Title, Label Text, Label Folder, Label Written, TextField Field, Button Other, Label OtherText, Button Stop);
}
