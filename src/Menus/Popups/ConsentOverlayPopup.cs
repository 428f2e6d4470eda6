using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Texts;
using Kelthorn.Ui;

namespace Kelthorn.Menus;

/// <summary>
/// Asks for the player's consent before any of their data is sent to a server. <see cref="Setup"/> takes the server names as one string,
/// then the callbacks for accepting and declining.
/// </summary>
public sealed class ConsentOverlayPopup : StandardOverlayPopup
{
    private readonly Label text;
    private Action? onAccept, onDecline;

    private ConsentOverlayPopup(PopupFrame frame, Label text, Button accept, Button decline) : base(frame)
    {
        this.text = text;
        OnClick(accept, () => Answer(onAccept));
        OnClick(decline, () => Answer(onDecline));
    }

    public static ConsentOverlayPopup Build(PageMaker make, Transform? parent)
    {
        var (frame, text, answers) = OverlayPopups.BuildMessage(make, parent, "GDPR", "lbl_policy_title", "lbl_policy_text", hasCross: false);
        Button accept = make.RowButton(answers, "lbl_accept", gold: true), decline = make.RowButton(answers, "lbl_notnow");

        var support = SettingsProvider.GetSupportSettings();
        (string Key, string Page)[] allPages = [("lbl_policy_terms", support.TermsPage), ("lbl_policy_privacy", support.PrivacyPage)];
        var pages = allPages.Where(static page => page.Page != "").ToArray();
        if (pages.Length > 0)
        {
            var linkRow = PageMaker.ButtonRow(frame.Card);
            foreach (var (key, page) in pages) make.RowButton(linkRow, key).Clicked += () => Stage.Current.Platform.OpenAddress(page);
        }
        return frame.Object.Add(new ConsentOverlayPopup(frame, text, accept, decline));
    }

    public override void Setup(object[] args)
    {
        if (args is not [string servers, Action accept, Action decline]) return;
        LocalizationItem.Set(text, "lbl_policy_text", servers);
        (onAccept, onDecline) = (accept, decline);
    }

    private void Answer(Action? callback)
    {
        Close();
        callback?.Invoke();
    }
}
