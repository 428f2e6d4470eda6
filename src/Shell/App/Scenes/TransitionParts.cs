using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using SkiaSharp;

namespace Kelthorn.App;

/// <summary>What the <see cref="UITransitionEffect"/> consists of.</summary>
internal sealed class TransitionParts : IDisposable
{
    private const float TextSeconds = 0.15f;

    /// <summary>From the loading sign to its text, and to the upper edge where it stands there.</summary>
    private const float SignGap = 20, SignTop = 146;

    private static readonly PaperWorld camp = PaperWorld.Camp;

    private PaperBackground painted = null!;
    private Image captured = null!;

    /// <summary>The splash is what the player has just seen, and not a page of its own.</summary>
    public bool IsCaptured => captured.Object.ActiveSelf;

    /// <summary>In whose tones the loading page is painted; or, if it is what the player has just seen, that was.</summary>
    public PaperWorld SplashWorld => IsCaptured ? UIManager.I.World : painted.World;

    /// <summary>In whose tones is written, and the sign drawn.</summary>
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

    /// <summary>The loading page in the light of a world.</summary>
    public void ShowPicture(PaperWorld world)
    {
        if (painted.World != world) painted.Redraw();       // keeps one of them at a time
        painted.World = world;
        Swap(null);
    }

    public void PreparePicture() => painted.Prepare();

    public void ShowPicture(SKImage image) => Swap(new Sprite(image, "screen"));

    /// <summary>What the player had seen takes as much room as the window, and isn't shown twice.</summary>
    public void ForgetScreen()
    {
        if (IsCaptured) Swap(null);
    }

    /// <summary>A line comes or goes within a moment.</summary>
    public static void Show(Label line, bool show)
    {
        if (show) line.Alpha = 0;
        line.FadeTo(show ? 1 : 0, TextSeconds, onEnd: () => line.Object.SetActive(line.Alpha > 0), real: true);
        if (show) line.Object.SetActive(true);
    }

    /// <summary>In the corner, or above in the middle with its text.</summary>
    public void PlaceSign(bool above)
    {
        var sign = Sign.Object.Rect;
        if (above) sign.Anchor(0.5f, 1).AnchoredPosition = new((LoadingText.PreferredWidth + SignGap) / 2, -SignTop - LoadingIcon.Size / 2);
        else sign.Anchor(1, 0).AnchoredPosition = new(-36 - LoadingIcon.Size / 2, 30 + LoadingIcon.Size / 2);
    }

    public void Dispose() => captured.Sprite?.Image?.Dispose();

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
