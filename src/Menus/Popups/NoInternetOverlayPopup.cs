using Kelthorn.Engine;
using Kelthorn.Ui;

namespace Kelthorn.Menus;

/// <summary>
/// Reports that there is no internet connection. <see cref="Setup"/> takes an optional callback for the retry button.
/// </summary>
public sealed class NoInternetOverlayPopup : StandardOverlayPopup
{
    private Action? retry;

    private NoInternetOverlayPopup(PopupFrame frame, Button retryButton) : base(frame) => OnClick(retryButton, Retry);

    public static NoInternetOverlayPopup Build(PageMaker make, Transform? parent)
    {
        var (frame, _, answers) = OverlayPopups.BuildMessage(make, parent, "NoInternet", "lbl_nointernet_title", "lbl_nointernet_text", hasCross: false);
        return frame.Object.Add(new NoInternetOverlayPopup(frame, make.RowButton(answers, "lbl_tryagain", gold: true)));
    }

    public override void Setup(object[] args) => retry = args.FirstOrDefault() as Action;

    private void Retry()
    {
        retry?.Invoke();
        Close();
    }
}
