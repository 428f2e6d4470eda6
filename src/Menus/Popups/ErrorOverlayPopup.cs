using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Services;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>Reports an error. The player can return to the menus, quit, write to the developers or send them the log.</summary>
public sealed class ErrorOverlayPopup : StandardOverlayPopup
{
    private const string DefaultText = "lbl_error_text";
    private const float NoteSize = 23;

    private readonly Label text;
    private readonly (Label Note, Button Button)? logControls;
    private string textKey = DefaultText;
    private string[] paths = [];

    private ErrorOverlayPopup(PopupFrame frame, Label text, Button restart, Button quit, Button? mail, (Label Note, Button Button)? logControls) : base(frame)
    {
        (this.text, this.logControls) = (text, logControls);
        frame.Closed = Close;
        OnClick(restart, Restart);
        OnClick(quit, ApplicationHelper.Quit);
        if (mail is not null) OnClick(mail, WriteMail);
        if (logControls is not null) OnClick(logControls.Value.Button, static () => LogSender.I.SendLogs());
    }

    public static ErrorOverlayPopup Build(PageMaker make, Transform? parent)
    {
        var (frame, text, answers) = OverlayPopups.BuildMessage(make, parent, "Error", "lbl_error_title", DefaultText);
        Button restart = make.RowButton(answers, "lbl_error_restart", gold: true), quit = make.RowButton(answers, "lbl_quit");
        var note = LogSender.CanSend ? make.MultilineText(frame.Card, "lbl_error_log", NoteSize) : null;
        if (note is null && FeedbackManager.Address == "")
            return frame.Object.Add(new ErrorOverlayPopup(frame, text, restart, quit, mail: null, logControls: null));
        var help = PageMaker.ButtonRow(frame.Card);
        var mail = FeedbackManager.Address == "" ? null : make.RowButton(help, "lbl_feedback");
        (Label, Button)? logControls = note is null ? null : (note, make.RowButton(help, "lbl_error_send"));
        return frame.Object.Add(new ErrorOverlayPopup(frame, text, restart, quit, mail, logControls));
    }

    /// <summary>Selects the text for the next time the popup opens: a special one if the disk is full, otherwise a general one.</summary>
    /// <param name="message">The error message. It is only used to detect a full disk and isn't displayed.</param>
    public void Init(string message) => textKey = message.Contains(SaveTrouble.DiskFull, StringComparison.Ordinal) ? "lbl_error_diskfull" : DefaultText;

    /// <summary>Sets the text for the next time the popup opens.</summary>
    /// <param name="args">
    /// Either an error message for <see cref="Init"/>, or a text key and the path of a file or folder to insert into that text.
    /// </param>
    public override void Setup(object[] args)
    {
        if (args is [string message]) Init(message);
        if (args is [string key, string path]) (textKey, paths) = (key, [path]);
    }

    public override void Show()
    {
        LocalizationItem.Set(text, textKey, paths);
        (textKey, paths) = (DefaultText, []);
        if (logControls is not null) LogSender.I.ClearResult();
        base.Show();
    }

    protected override void OnFrame()
    {
        if (logControls is not { } controls) return;
        var state = LogSender.I.State;
        string key = state switch
        {
            LogMailState.Sent => "lbl_error_sent",
            LogMailState.Failed => "lbl_error_notsent",
            _ => "lbl_error_log",
        };
        if (controls.Note.Object.Get<LocalizationItem>()!.Key != key) LocalizationItem.Set(controls.Note, key);
        controls.Button.Interactable = state is LogMailState.None or LogMailState.Failed;
    }

    private void Restart()
    {
        Close();
        MenuUIController.EntryMode = MenuEntryMode.Menu;
        SceneLoader.LoadScene(SceneId.Start);
    }

    /// <summary>Opens the player's mail program with a new message to the developers. The popup stays open.</summary>
    private void WriteMail()
    {
        string subject = $"{Localization.Get("errorpopup_mailsubject")} [{GameManager.Version}][{Platform.DeviceModel}]";
        Stage.Platform.OpenAddress($"mailto:{FeedbackManager.Address}?subject={Uri.EscapeDataString(subject)}");
    }
}
