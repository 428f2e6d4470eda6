using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Services;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Menus;

/// <summary>The first page: the camp at evening, the player's archer in its light, and what can be set.</summary>
public sealed class StartPage : Component
{
    private const float Wind = -0.7f, Head = 152;
    private const float RowWidth = 440, RowHeight = 72;

    private readonly PaperControls make = new(PaperWorld.Camp);
    private readonly Wispling archer = new(Team.You);
    private RectTransform picture = null!;
    private Toggle fullScreen = null!;

    protected override void OnCreated()
    {
        var page = Canvas.Create("Start page").Rect;
        new SceneObject("Camp", page).Add(new PaperGround { Painter = Camp.Menu }).Rect.Stretch();
        picture = new SceneObject("Archer", page).Add(new Sketch { Drawer = DrawArcher }).Rect;
        picture.Object.Add<PaperFrame>();
        BuildName(page);
        LocalBattles.Build(make, page);
        BuildSettings(page);
        BuildQuit(page);
        Listen(() => SoundManager.MusicEnabled += PlayMusic, () => SoundManager.MusicEnabled -= PlayMusic);
    }

    protected override void OnStarted()
    {
        PlayMusic();
        StartRoutine(Pose());
    }

    protected override void OnFrame()
    {
        archer.Motion.Watch = FindPointer();
        archer.Step(Time.Delta, Wind);
        fullScreen.IsOn = Stage.Platform.IsFullScreen;      // keys change it too
    }

    private static void PlayMusic() => SoundManager.PlayMusic("MainMenuTheme", loop: true);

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
        var at = Canvas.ToLocal(picture, Stage.Input.MousePosition) + new Vector2(Style.W, -Style.H) / 2;
        var seen = new Vector2(at.X - Camp.Stand.X, Camp.Stand.Y + at.Y) * (100 / Head);
        return seen.X > 0 ? seen : null;                    // he doesn't look behind him
    }

    private void DrawArcher(SKCanvas canvas, Vector2 size)
    {
        using var paper = new Paper(canvas, make.World);
        Flag.Draw(paper, Camp.Pole, Team.You, Wind, Time.Now * 6, u: Style.Unit * 2.05f);
        archer.Draw(paper, Camp.Stand, Head);
    }

    private void BuildName(RectTransform page)
    {
        var name = make.Paint(page, "Name", static (p, size) => Logo.Draw(p, size.X / 2, size.Y - 10, 110)).Rect;
        name.Pivot = default;
        name.SizeDelta = new(600, 140);
        name.Anchor(0, 0);
        Listen(() => page.SizeChanged += Place, () => page.SizeChanged -= Place);
        Place();

        // In a narrow window the settings need the whole breadth.
        void Place() => name.AnchoredPosition = new(Style.Side, Style.Top + (page.Width < 1200 ? 420 : 0));
    }

    private void BuildSettings(RectTransform page)
    {
        var card = make.Card(page);
        card.Pivot = new(1, 0);
        card.Anchor(1, 0).AnchoredPosition = new(-Style.Side, Style.Top + Style.Strip);
        card.Object.Add(new VerticalLayout { Padding = new(36, 24, 36, 30), Spacing = 16 });
        card.Object.Add(new SizeFitter { FitsWidth = true, FitsHeight = true });

        var first = AddSwitch(card, Icon.Music, "lbl_music", SaveProvider.IsMusicOn(), SoundManager.SetMusicEnabled);
        UIKeyInput.Instance?.Select(first.Object);
        AddSwitch(card, Icon.Sound, "lbl_sound", SaveProvider.IsSoundOn(), SoundManager.SetSoundEnabled);
        fullScreen = AddSwitch(card, Icon.Device, "lbl_fullscreen", Stage.Platform.IsFullScreen, on => Stage.Platform.IsFullScreen = on);
        var language = make.Button(AddRow(card, Icon.Globe, "lbl_language"), NameOf(ProfileManager.Profile.Lang));
        language.Rect.SizeDelta = new(200, RowHeight);
        language.Clicked += () => ChangeLanguage(language);
    }

    private Toggle AddSwitch(RectTransform card, Icon icon, string key, bool isOn, Action<bool> set)
    {
        var toggle = make.Switch(AddRow(card, icon, key), isOn);
        toggle.ValueChanged += on =>
        {
            set(on);
            Click();
        };
        return toggle;
    }

    private RectTransform AddRow(RectTransform card, Icon icon, string key)
    {
        var row = new SceneObject(key, card).Rect;
        row.Object.Add(new HorizontalLayout { Spacing = 22, Alignment = new(0, 0.5f) });
        row.Object.Add(new LayoutElement { PreferredWidth = RowWidth, PreferredHeight = RowHeight });
        make.Icon(row, icon).Rect.SizeDelta = new(40);
        var text = make.Text(row, "");
        text.Object.Add(new LayoutElement { Flexible = 1, Yields = true });
        text.Object.Add(new LocalizationItem { Key = key });
        return row;
    }

    private void BuildQuit(RectTransform page)
    {
        var quit = make.Button(page, icon: Icon.Cross);
        quit.Rect.Pivot = Vector2.One;
        quit.Rect.Anchor(1, 1).AnchoredPosition = new(-Style.Side, -Style.Top);
        quit.Rect.SizeDelta = new(Style.Touch);
        quit.Clicked += ApplicationHelper.Quit;
    }

    private static void ChangeLanguage(Button button)
    {
        Click();
        var profile = ProfileManager.Profile;
        profile.Lang = (LangType)(((int)profile.Lang + 1) % (int)(LangType.Hi + 1));
        Localization.I.SetLanguage(profile.Lang);
        Localization.I.RefreshItems();
        button.Object.GetInChildren<Label>()!.Text = NameOf(profile.Lang);
    }

    private static string NameOf(LangType language) => Localization.Get($"lbl_language_{language}");

    private static void Click() => SoundManager.PlaySound("ButtonClick");
}
