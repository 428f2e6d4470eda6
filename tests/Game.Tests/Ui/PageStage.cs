using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Tests;

/// <summary>
/// Test stage with two screens and two popups, each with a single button. The home screen's button opens the outer popup, whose button
/// opens the inner one. The shop screen's button goes back.
/// </summary>
internal sealed class PageStage : IDisposable
{
    public const string Home = "BottomMainScreen", Shop = "ShopScreen", Outer = "OuterPopup", Inner = "InnerPopup";

    private readonly Dictionary<string, Button> buttons = [];

    public PageStage()
    {
        Time.Stage.Screen.Resize(1920, 1080);
        Time.Add<Localization>();
        GameTemplates.Register();
        UIManager.Create();

        var root = new SceneObject("Pages", UIManager.I.Transform);
        root.Rect.Stretch();
        var pages = root.Add<UiController>();
        var make = new PageMaker(PaperWorld.Camp);

        using (Time.Stage.DelayCallbacks())
        {
            AddScreen(make, pages, Home, new(-600, 300), () => UiController.Open(Outer));
            AddScreen(make, pages, Shop, new(600, 300), UiController.BackScreen);
            AddPopup(make, pages, Outer, 900, () => UiController.Open(Inner));
            AddPopup(make, pages, Inner, 600, () => OverlayPopupController.I.ShowPopup(OverlayPopupType.Feedback));
        }

        UiController.ChangeScreen(Home);
        Time.Run(0.5);
    }

    public HeadlessStage Time { get; } = new();

    /// <summary>Number of clicks on each page's button, keyed by page name.</summary>
    public Dictionary<string, int> Clicks { get; } = [];

    public static UiPanel Panel(string page) => UiController.GetPanel(page)!;

    public Button ButtonOf(string page) => buttons[page];

    public void Dispose() => Time.Dispose();

    private void AddScreen(PageMaker make, UiController pages, string name, Vector2 position, Action onClick)
    {
        var page = PageMaker.Screen(pages, name);
        AddButton(make, page, name, onClick).Rect.AnchoredPosition = position;
        page.Object.Add(new PlainScreen(name));
    }

    private void AddPopup(PageMaker make, UiController pages, string name, float width, Action onClick) =>
        AddButton(make, make.Popup(pages, name, "lbl_settings", width).Card, name, onClick);

    private Button AddButton(PageMaker make, RectTransform parent, string page, Action onClick)
    {
        var button = buttons[page] = make.Button(parent, "lbl_ok");
        Clicks[page] = 0;
        button.Clicked += () => Clicks[page]++;
        button.Clicked += onClick;
        return button;
    }

    private sealed class PlainScreen(string name) : UiScreen
    {
        public override string ScreenName => name;
    }
}
