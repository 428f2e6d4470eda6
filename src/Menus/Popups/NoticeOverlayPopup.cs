using Kelthorn.Engine;
using Kelthorn.Texts;
using Kelthorn.Ui;

namespace Kelthorn.Menus;

/// <summary>
/// Says something and has a single button. Its first argument, if there is one, is what comes after it; then the key of another sentence and a file that it names may follow.
/// </summary>
public sealed class NoticeOverlayPopup : StandardOverlayPopup
{
    private readonly Label text;
    private Action? next;

    private NoticeOverlayPopup(PopupFrame frame, Label text, Button ok) : base(frame)
    {
        this.text = text;
        On(ok, Confirm);
    }

    /// <param name="canBeLeft">Escape does what the button does. Else the button itself has to be pressed.</param>
    public static NoticeOverlayPopup Build(PageMaker make, Transform? parent, string name, string titleKey, string textKey, string buttonKey, bool canBeLeft)
    {
        var (frame, text, answers) = OverlayPopups.BuildMessage(make, parent, name, titleKey, textKey, hasCross: false);
        var popup = frame.Object.Add(new NoticeOverlayPopup(frame, text, make.Answer(answers, buttonKey, gold: true)));
        if (canBeLeft) frame.Closed = popup.Confirm;
        return popup;
    }

    public override void Setup(object[] args)
    {
        next = args.FirstOrDefault() as Action;
        if (args is [_, string key, string file]) LocalizationItem.Set(text, key, file);
    }

    private void Confirm()
    {
        Close();
        next?.Invoke();
    }
}
