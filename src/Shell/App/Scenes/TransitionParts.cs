using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using SkiaSharp;

namespace Kelthorn.App;

/// <summary>Parts of the transition screen, which <see cref="UITransitionEffect"/> animates.</summary>
internal sealed class TransitionParts : IDisposable
{
    /// <summary>Fade duration of the texts, in seconds.</summary>
    private const float TextSeconds = 0.15f;

    /// <summary>Distance between the loading icon and its text, in canvas units.</summary>
    private const float SignGap = 20;

    /// <summary>Distance from the top edge of the screen while the loading icon is shown at the top, in canvas units.</summary>
    private const float SignTop = 146;

    /// <summary>
    /// Distances from the right and bottom edges of the screen while the loading icon is shown in the corner, in canvas units.
    /// </summary>
    private const float RightMargin = 36, BottomMargin = 30;

    private static readonly PaperWorld camp = PaperWorld.Camp;

    private PaperBackground painted = null!;
    private Image captured = null!;

    /// <summary>Whether the splash shows a screenshot instead of the loading page.</summary>
    public bool IsCaptured => captured.Object.ActiveSelf;

    /// <summary>World whose colours the splash uses. If the splash is a screenshot, this is the world of the captured page.</summary>
    public PaperWorld SplashWorld => IsCaptured ? UIManager.I.World : painted.World;

    /// <summary>World whose colours the texts and the loading icon use.</summary>
    public PaperWorld World
    {
        get => Sign.World;
        set
        {
            Sign.World = value;
            Hint.Color = Caption.Color = value.Tone(1);
            LoadingText.Color = value.Tone(0);
        }
    }

    public Canvas Canvas { get; private set; } = null!;
    public SplashSheet Splash { get; private set; } = null!;
    public SceneObject BottomPanel { get; private set; } = null!;
    public Label Caption { get; private set; } = null!;
    public CurtainGraphic Curtain { get; private set; } = null!;
    public Label Hint { get; private set; } = null!;
    public SceneObject Obscuration { get; private set; } = null!;
    public SceneObject Blocker { get; private set; } = null!;
    public LoadingIcon Sign { get; private set; } = null!;
    public Label LoadingText { get; private set; } = null!;

    public void Build(RectTransform root)
    {
        Canvas = root.Object.Get<Canvas>()!;
        var obscuration = Layer("Obscuration", root, active: false);
        obscuration.Add<Image>(i => i.Color = camp.Ink.WithAlpha(150));
        Obscuration = obscuration;

        Splash = new SplashSheet(Layer("Splash", root));
        BuildSplash(Splash.Page);
        Curtain = Layer("Curtain", root, active: false).Add<CurtainGraphic>();

        var frame = new SceneObject("Frame", root);
        frame.Add<PaperFrame>();
        Hint = Line("Hint", frame.Transform, 952, 28, Typefaces.Regular);
        BuildSign(root);

        Blocker = Layer("Blocker", root, active: false);
        Blocker.Add<HitArea>();
    }

    /// <summary>Uses the loading page as the next splash, in the colours of a world.</summary>
    public void ShowPicture(PaperWorld world)
    {
        if (painted.World != world) painted.Redraw();       // frees the pictures in the old colours
        painted.World = world;
        Swap(null);
    }

    /// <summary>Starts to paint the loading page on other threads.</summary>
    public void PreparePicture() => painted.Prepare();

    /// <summary>Uses a screenshot as the next splash.</summary>
    public void ShowPicture(SKImage image) => Swap(new Sprite(image, "screen"));

    /// <summary>Frees the screenshot, which is as large as the window and only shown once.</summary>
    public void ForgetScreen()
    {
        if (IsCaptured) Swap(null);
    }

    /// <summary>Fades a text in or out.</summary>
    public static void Show(Label line, bool show)
    {
        if (show) line.Alpha = 0;
        line.FadeTo(show ? 1 : 0, TextSeconds, onEnd: () => line.Object.SetActive(line.Alpha > 0), real: true);
        if (show) line.Object.SetActive(true);
    }

    /// <summary>Moves the loading icon to the bottom right corner, or to the top centre together with its text.</summary>
    public void PlaceSign(bool above)
    {
        var sign = Sign.Object.Rect;
        if (above)
        {
            sign.Anchor(0.5f, 1).AnchoredPosition = new((LoadingText.PreferredWidth + SignGap) / 2, -SignTop - LoadingIcon.Size / 2);
        }
        else
        {
            sign.Anchor(1, 0).AnchoredPosition = new(-RightMargin - LoadingIcon.Size / 2, BottomMargin + LoadingIcon.Size / 2);
        }
    }

    public void Dispose() => captured.Sprite?.Image?.Dispose();

    /// <summary>Replaces the screenshot and frees the old one. Pass null to show the loading page instead.</summary>
    private void Swap(Sprite? sprite)
    {
        captured.Sprite?.Image?.Dispose();
        captured.Sprite = sprite;
        captured.Object.SetActive(sprite is not null);
        painted.Object.SetActive(sprite is null);
    }

    private void BuildSplash(RectTransform page)
    {
        painted = Layer("Picture", page).Add(new PaperBackground { Painter = LoadingParts.Back });
        captured = Layer("Screen", page, active: false).Add<Image>(i => i.KeepsShape = false);
        BottomPanel = new SceneObject("Bottom", page);
        BottomPanel.Add<PaperFrame>();
        BottomPanel.SetActive(false);
        Caption = Line("Caption", BottomPanel.Transform, 892, 40, Typefaces.Heavy);
    }

    private void BuildSign(RectTransform root)
    {
        Sign = LoadingIcon.Create(root);
        LoadingText = new SceneObject("Text", Sign.Transform).Add(new Label
        {
            Style = new() { Face = Typefaces.Heavy, Size = 28, Color = camp.Tone(0), Align = SKTextAlign.Right, VerticalAlign = VerticalAlign.Middle },
        });
        LoadingText.Rect.Place(-800 - SignGap, 0, 800, LoadingIcon.Size);
        PlaceSign(above: false);
    }

    private static SceneObject Layer(string name, Transform parent, bool active = true)
    {
        var layer = new SceneObject(name, parent);
        layer.Rect.Stretch();
        layer.SetActive(active);
        return layer;
    }

    private static Label Line(string name, Transform parent, float top, float size, string face)
    {
        var line = new SceneObject(name, parent).Add(new Label
        {
            Style = new() { Face = face, Size = size, Color = camp.Tone(1), Align = SKTextAlign.Center },
            MinFontSize = 20,
        });
        line.Rect.Place(Style.W / 2 - 480, top, 960, size * 2.6f);
        return line;
    }
}
