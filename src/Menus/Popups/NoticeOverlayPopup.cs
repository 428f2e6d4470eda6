using Kelthorn.Engine;
using Kelthorn.Ui;

namespace Kelthorn.Menus;

/// <summary>Says something and has a single button. Its argument, if there is one, is what comes after it.</summary>
public sealed class NoticeOverlayPopup : StandardOverlayPopup
{
    private Action? next;

    private NoticeOverlayPopup(PopupFrame frame, Button ok) : base(frame) => On(ok, Confirm);

    public static NoticeOverlayPopup Build(PageMaker make, Transform? parent, string name, string titleKey, string textKey, string buttonKey)
    {
        var (frame, _, answers) = OverlayPopups.BuildMessage(make, parent, name, titleKey, textKey, hasCross: false);
        return frame.Object.Add(new NoticeOverlayPopup(frame, make.Answer(answers, buttonKey, gold: true)));
    }

    public override void Setup(object[] args) => next = args.FirstOrDefault() as Action;

    private void Confirm()
    {
        Close();
        next?.Invoke();
    }
}
