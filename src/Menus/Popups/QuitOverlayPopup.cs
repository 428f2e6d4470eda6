using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>Asks whether the player wants to quit the game. Progress is saved as soon as the popup opens.</summary>
public sealed class QuitOverlayPopup : StandardOverlayPopup
{
    private QuitOverlayPopup(PopupFrame frame, Button stay, Button quit) : base(frame)
    {
        OnClick(stay, Close);
        OnClick(quit, ApplicationHelper.Quit);
        frame.Closed = Close;
    }

    public static QuitOverlayPopup Build(PageMaker make, Transform? parent)
    {
        var (frame, _, answers) = OverlayPopups.BuildMessage(make, parent, "Quit", "lbl_quit_title", "lbl_quit_text");
        return frame.Object.Add(new QuitOverlayPopup(frame, make.RowButton(answers, "lbl_stay", gold: true), make.RowButton(answers, "lbl_quit")));
    }

    public override void Show()
    {
        base.Show();
        SaveProvider.Save(withCloud: false);
    }
}
