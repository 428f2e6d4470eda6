using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using SkiaSharp;

namespace Kelthorn.App;

/// <summary>User interface elements of the transition screen, animated by <see cref="UITransitionEffect"/>.</summary>
internal sealed class TransitionParts : IDisposable
{
    /// <summary>Duration of a text fade, in seconds.</summary>
    private const float TextFadeSeconds = 0.15f;

    /// <summary>Distance between the loading icon and its text, in canvas units.</summary>
    private const float IconGap = 20;

    /// <summary>Distance between the loading icon and the top of the screen when the icon is at the top, in canvas units.</summary>
    private const float IconTop = 146;

    /// <summary>
    /// Distances between the loading icon and the screen edges when the icon is in the bottom right corner, in canvas units.
    /// </summary>
    private const float RightMargin = 36, BottomMargin = 30;

    private static readonly PaperWorld camp = PaperWorld.Camp;

    private PaperBackground loadingPage = null!;
    private Image screenshot = null!;

    /// <summary>Whether the splash screen shows a screenshot instead of the loading page.</summary>
    public bool ShowsScreenshot => screenshot.Object.ActiveSelf;

    /// <summary>Game world whose colours the splash screen uses. For a screenshot, this is the world of the captured page.</summary>
    public PaperWorld SplashWorld => ShowsScreenshot ? UIManager.I.World : loadingPage.World;

    /// <summary>Game world whose colours are used for the text and the loading icon.</summary>
    public PaperWorld World
    {
        get => Icon.World;
        set
        {
            Icon.World = value;
            Hint.Color = Caption.Color = value.Tone(1);
            LoadingText.Color = value.Tone(0);
        }
    }

    public Canvas Canvas { get; private set; } = null!;
    public SplashPage Splash { get; private set; } = null!;
    public SceneObject BottomPanel { get; private set; } = null!;
    public Label Caption { get; private set; } = null!;
    public CurtainGraphic Curtain { get; private set; } = null!;
    public Label Hint { get; private set; } = null!;
    public SceneObject DimOverlay { get; private set; } = null!;
    public SceneObject InputBlocker { get; private set; } = null!;
    public LoadingIcon Icon { get; private set; } = null!;
    public Label LoadingText { get; private set; } = null!;

    public void Build(RectTransform root)
    {
        Canvas = root.Object.Get<Canvas>()!;
        var dimOverlay = CreateLayer("Obscuration", root, active: false);
        dimOverlay.Add<Image>(i => i.Color = camp.Ink.WithAlpha(150));
        DimOverlay = dimOverlay;

        Splash = new SplashPage(CreateLayer("Splash", root));
        BuildSplash(Splash.Page);
        Curtain = CreateLayer("Curtain", root, active: false).Add<CurtainGraphic>();

        var frame = new SceneObject("Frame", root);
        frame.Add<PaperFrame>();
        Hint = CreateLabel("Hint", frame.Transform, 952, 28, Typefaces.Regular);
        BuildIcon(root);

        InputBlocker = CreateLayer("Blocker", root, active: false);
        InputBlocker.Add<HitArea>();
    }

    /// <summary>Uses the loading page as the next splash screen, in the colours of the given world.</summary>
    public void SetSplash(PaperWorld world)
    {
        if (loadingPage.World != world) loadingPage.Redraw(); // frees the pictures in the old colours
        loadingPage.World = world;
        SetScreenshot(null);
    }

    /// <summary>Starts rendering the loading page on background threads.</summary>
    public void PrepareLoadingPage() => loadingPage.Prepare();

    /// <summary>Uses a screenshot as the next splash screen.</summary>
    public void SetSplash(SKImage image) => SetScreenshot(new Sprite(image, "screen"));

    /// <summary>Frees the splash screen's screenshot, if there is one. It is as large as the window and only shown once.</summary>
    public void DiscardScreenshot()
    {
        if (ShowsScreenshot) SetScreenshot(null);
    }

    public static void FadeText(Label label, bool show)
    {
        if (show) label.Alpha = 0;
        label.FadeTo(show ? 1 : 0, TextFadeSeconds, onEnd: () => label.Object.SetActive(label.Alpha > 0), useRealTime: true);
        if (show) label.Object.SetActive(true);
    }

    /// <summary>Moves the loading icon to the bottom right corner, or to the top centre together with its text.</summary>
    public void PlaceIcon(bool atTop)
    {
        var iconRect = Icon.Object.Rect;
        if (atTop)
        {
            iconRect.Anchor(0.5f, 1).AnchoredPosition = new((LoadingText.PreferredWidth + IconGap) / 2, -IconTop - LoadingIcon.Size / 2);
        }
        else
        {
            iconRect.Anchor(1, 0).AnchoredPosition = new(-RightMargin - LoadingIcon.Size / 2, BottomMargin + LoadingIcon.Size / 2);
        }
    }

    public void Dispose() => screenshot.Sprite?.Image?.Dispose();

    /// <summary>Replaces the screenshot and frees the old one. Pass null to show the loading page instead.</summary>
    private void SetScreenshot(Sprite? sprite)
    {
        screenshot.Sprite?.Image?.Dispose();
        screenshot.Sprite = sprite;
        screenshot.Object.SetActive(sprite is not null);
        loadingPage.Object.SetActive(sprite is null);
    }

    private void BuildSplash(RectTransform page)
    {
        loadingPage = CreateLayer("Picture", page).Add(new PaperBackground { Painter = LoadingParts.Background });
        screenshot = CreateLayer("Screen", page, active: false).Add<Image>(i => i.KeepsAspectRatio = false);
        BottomPanel = new SceneObject("Bottom", page);
        BottomPanel.Add<PaperFrame>();
        BottomPanel.SetActive(false);
        Caption = CreateLabel("Caption", BottomPanel.Transform, 892, 40, Typefaces.Heavy);
    }

    private void BuildIcon(RectTransform root)
    {
        Icon = LoadingIcon.Create(root);
        LoadingText = new SceneObject("Text", Icon.Transform).Add(new Label
        {
            Style = new() { Face = Typefaces.Heavy, Size = 28, Color = camp.Tone(0), Align = SKTextAlign.Right, VerticalAlign = VerticalAlign.Middle },
        });
        LoadingText.Rect.Place(-800 - IconGap, 0, 800, LoadingIcon.Size);
        PlaceIcon(atTop: false);
    }

    private static SceneObject CreateLayer(string name, Transform parent, bool active = true)
    {
        var layer = new SceneObject(name, parent);
        layer.Rect.Stretch();
        layer.SetActive(active);
        return layer;
    }

    private static Label CreateLabel(string name, Transform parent, float top, float size, string face)
    {
        var label = new SceneObject(name, parent).Add(new Label
        {
            Style = new() { Face = face, Size = size, Color = camp.Tone(1), Align = SKTextAlign.Center },
            MinFontSize = 20,
        });
        label.Rect.Place(Style.W / 2 - 480, top, 960, size * 2.6f);
        return label;
    }
}
