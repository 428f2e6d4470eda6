using Kelthorn.App;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Menus;

/// <summary>Runs the menus: opens the first page and uncovers it.</summary>
public sealed class MenuUIController : UIController<MenuUIController>
{
    /// <summary>Who loads the scene sets it before.</summary>
    public static MenuEntryMode EntryMode { get; set; }

    protected override void Construct() { }

    protected override void Dispose() { }

    protected override void OnBeforeShow() { }

    protected override void OnStarted()
    {
        UiController.ChangeScreen(StartPage.PageName);
        UITransitionEffect.I.Hide();
    }
}
