using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>Something went wrong. Tell it what by <see cref="Init"/> before it is asked for.</summary>
public sealed class ErrorOverlayPopup : StandardOverlayPopup
{
    private const string UsualText = "lbl_error_text";

    private readonly Label text;
    private string textKey = UsualText;
    private string[] places = [];

    private ErrorOverlayPopup(PopupFrame frame, Label text, Button restart, Button? mail, Button quit) : base(frame)
    {
        this.text = text;
        On(restart, Restart);
        On(quit, ApplicationHelper.Quit);
        if (mail is not null) On(mail, WriteMail);
    }

    private static string SupportMail => SettingsProvider.GetSupportSettings().Mail;

    public static ErrorOverlayPopup Build(PageMaker make, Transform? parent)
    {
        var (frame, text, answers) = OverlayPopups.BuildMessage(make, parent, "Error", "lbl_error_title", UsualText, hasCross: false);
        var restart = make.Answer(answers, "lbl_error_restart", gold: true);
        var mail = SupportMail == "" ? null : make.Answer(answers, "lbl_feedback");
        return frame.Object.Add(new ErrorOverlayPopup(frame, text, restart, mail, make.Answer(answers, "lbl_quit")));
    }

    /// <param name="message">What the error says. It holds for the next time that the popup is shown.</param>
    public void Init(string message) => textKey = message.Contains(SaveTrouble.DiskFull, StringComparison.Ordinal) ? "lbl_error_diskfull" : UsualText;

    /// <param name="args">An error's message, or the key of a sentence and the file or folder that it names.</param>
    public override void Setup(object[] args)
    {
        if (args is [string message]) Init(message);
        if (args is [string key, string place]) (textKey, places) = (key, [place]);
    }

    public override void Show()
    {
        LocalizationItem.Set(text, textKey, places);
        (textKey, places) = (UsualText, []);
        base.Show();
    }

    private void Restart()
    {
        Close();
        MenuUIController.EntryMode = MenuEntryMode.Menu;
        SceneLoader.LoadScene(SceneId.Start);
    }

    /// <summary>The popup stays: the player comes back from another program.</summary>
    private void WriteMail()
    {
        string subject = $"{Localization.Get("errorpopup_mailsubject")} [{GameManager.Version}][{Platform.DeviceModel}]";
        Stage.Platform.OpenAddress($"mailto:{SupportMail}?subject={Uri.EscapeDataString(subject)}");
    }
}
