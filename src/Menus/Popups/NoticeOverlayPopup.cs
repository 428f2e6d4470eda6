using Kelthorn.Engine;
using Kelthorn.Texts;
using Kelthorn.Ui;

namespace Kelthorn.Menus;

/// <summary>
/// Shows a message with a single button. <see cref="Setup"/> takes an optional callback that runs after the button is pressed. To replace
/// the message, also pass a text key and a file name to insert into that text.
/// </summary>
public sealed class NoticeOverlayPopup : StandardOverlayPopup
{
    private readonly Label text;
    private Action? onConfirmed;

    private NoticeOverlayPopup(PopupFrame frame, Label text, Button ok) : base(frame)
    {
        this.text = text;
        OnClick(ok, Confirm);
    }

    /// <summary>Creates the popup. Escape works like clicking the button, unless <paramref name="allowsEscape"/> is false.</summary>
    public static NoticeOverlayPopup Build(PageMaker make, Transform? parent, string name, string titleKey, string textKey, string buttonKey, bool allowsEscape)
    {
        var (frame, text, answers) = OverlayPopups.BuildMessage(make, parent, name, titleKey, textKey, hasCross: false);
        var popup = frame.Object.Add(new NoticeOverlayPopup(frame, text, make.RowButton(answers, buttonKey, gold: true)));
        if (allowsEscape) frame.Closed = popup.Confirm;
        return popup;
    }

    public override void Setup(object[] args)
    {
        onConfirmed = args.FirstOrDefault() as Action;
        if (args is [_, string key, string file]) LocalizationItem.Set(text, key, file);
    }

    private void Confirm()
    {
        Close();
        onConfirmed?.Invoke();
    }
}
