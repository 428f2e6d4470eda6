using Kelthorn.Engine;
using Kelthorn.Ui;
using Morvek.Common;
using Morvek.Common.Async;
using Tamsel.UI;

namespace Kelthorn.Menus;

/// <summary>Popup shown when a duel with a friend was cancelled before it began.</summary>
public sealed class GameClosedPopup : Script
{
    public const string PageName = "GameClosedPopup";

    private const float Width = 720, Delay = 0.8f;

    private GameClosedPopup(Button ok) => ok.Clicked += OnClick_CloseBtn;

    public static void Build(PageMaker make, UiController pages)
    {
        var popup = make.Popup(pages, PageName, "lbl_gameclosed_title", Width);
        make.MultilineText(popup.Card, "lbl_gameclosed_text");
        popup.Object.Add(new GameClosedPopup(make.RowButton(PageMaker.ButtonRow(popup.Card), "lbl_ok", gold: true)));
    }

    /// <summary>Opens the popup after a short delay, so that the player can see the page behind it first.</summary>
    public static void ShowSoon() => Tasks.RunDelayed(Delay, static () => UiController.Open(PageName));

    private static void OnClick_CloseBtn() => UiController.Close(PageName);
}
