using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using SkiaSharp;
using Tamsel.UI;

namespace Kelthorn.Menus;

/// <summary>The first page: the camp at evening, the player's archer in its light, and the ways into battle.</summary>
public sealed class StartPage : UiScreen
{
    public const string PageName = "BottomMainScreen";

    private const float Wind = -0.7f, Head = 152;

    private readonly Wispling archer = new(Team.You);
    private readonly Parts parts;

    private StartPage(Parts parts)
    {
        this.parts = parts;
        parts.Picture.Drawer = DrawArcher;
        parts.Settings.Clicked += static () => UiController.Open(SettingsPopup.PageName);
        parts.Quit.Clicked += AskToQuit;
        parts.Back.Clicked = AskToQuit;
    }

    public override string ScreenName => PageName;

    public static void Build(PageMaker make, UiController pages)
    {
        var page = PageMaker.Screen(pages, PageName);
        var picture = new SceneObject("Archer", page).Add(new Sketch { Drawer = static (_, _) => { } });
        picture.Object.Add<PaperFrame>();
        BuildName(make, page);
        LocalBattles.Build(make, page);
        page.Object.Add(new StartPage(new(
            picture,
            Settings: AddCorner(make, page, Icon.Gear, fromRight: 1),
            Quit: AddCorner(make, page, Icon.Cross, fromRight: 0),
            Back: page.Object.Add<UIOnHardBack>())));
    }

    public override void OnOpen()
    {
        base.OnOpen();
        UIBackground.I.SetBackground(BackgroundKind.Camp);
    }

    protected override void OnCreated() => Listen(() => SoundManager.MusicEnabled += PlayMusic, () => SoundManager.MusicEnabled -= PlayMusic);

    protected override void OnEnabled()
    {
        PlayMusic();
        StartRoutine(Pose());
    }

    protected override void OnFrame()
    {
        archer.Motion.Watch = FindPointer();
        archer.Step(Time.Delta, Wind);
    }

    private static void PlayMusic() => SoundManager.PlayMusic("MainMenuTheme", loop: true);

    private static void AskToQuit() => OverlayPopupController.I.ShowPopup(OverlayPopupType.Quit);

    private IEnumerator Pose()
    {
        while (true)
        {
            archer.Motion.Play("hero");
            yield return Wait.Seconds(9);
            archer.Motion.Play("lean");
            yield return Wait.Seconds(6);
        }
    }

    /// <summary>Where the mouse is, as the archer sees it.</summary>
    private Vector2? FindPointer()
    {
        var at = Canvas.ToLocal(parts.Picture.Rect, Stage.Input.MousePosition) + new Vector2(Style.W, -Style.H) / 2;
        var seen = new Vector2(at.X - Camp.Stand.X, Camp.Stand.Y + at.Y) * (100 / Head);
        return seen.X > 0 ? seen : null;                    // he doesn't look behind him
    }

    private void DrawArcher(SKCanvas canvas, Vector2 size)
    {
        using var paper = new Paper(canvas, PaperWorld.Camp);
        Flag.Draw(paper, Camp.Pole, Team.You, Wind, Time.Now * 6, u: Style.Unit * 2.05f);
        archer.Draw(paper, Camp.Stand, Head);
    }

    private static void BuildName(PageMaker make, RectTransform page)
    {
        var name = make.Paper.Paint(page, "Name", static (p, size) => Logo.Draw(p, size.X / 2, size.Y - 10, 110)).Rect;
        name.Pivot = default;
        name.SizeDelta = new(600, 140);
        name.Anchor(0, 0).AnchoredPosition = new(Style.Side, Style.Top);
    }

    private static Button AddCorner(PageMaker make, RectTransform page, Icon icon, int fromRight)
    {
        var button = make.Button(page, icon: icon);
        button.Rect.Pivot = Vector2.One;
        button.Rect.Anchor(1, 1).AnchoredPosition = new(-Style.Side - fromRight * (Style.Touch + 18), -Style.Top);
        button.Rect.SizeDelta = new(Style.Touch);
        return button;
    }

    private sealed record Parts(Sketch Picture, Button Settings, Button Quit, UIOnHardBack Back);
}
