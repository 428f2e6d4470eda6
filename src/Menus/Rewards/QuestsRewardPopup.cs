using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using Tamsel.UI;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Rewards;

/// <summary>
/// Popup that reveals a single reward: its image, its type, and its name or amount on a ribbon. The reward must already have been granted.
/// A click anywhere closes the popup.
/// </summary>
public sealed class QuestsRewardPopup : UIScript
{
    public const string PageName = "QuestsRewardPopup";

    private const float CloseDelay = 0.4f;
    private const float OpenSeconds = 0.3f;
    private const float FadeSeconds = 0.25f;

    /// <summary>Distance from the top of the popup to the centre of the reward's image, in canvas units.</summary>
    private const float CentreY = 520;

    private const float PictureSize = 400;
    private const float LightRadius = 330, LightDepth = 12;
    private const float RibbonTop = 776, RibbonWidth = 720, RibbonHeight = 104, RibbonNotch = 34;

    private readonly Parts parts;
    private Action? onClosed;
    private bool isClosing;

    private QuestsRewardPopup(Parts parts)
    {
        this.parts = parts;
        parts.Frame.Closed = OnClick_CloseBtn;
        parts.Frame.AnywhereButton!.Clicked += OnClick_CloseBtn;
        parts.Frame.Object.Get<UiPanel>()!.OnShowStarted += _ => Reveal();
    }

    /// <summary>Raised when the player closes the popup, before the reward disappears.</summary>
    public static event Action? CloseClicked;

    /// <summary>Position of the reward's image in canvas world space. Received currency flies from here to its counter.</summary>
    public Vector3 PicturePosition => parts.Image.Transform.Position;

    public static void Build(PageMaker make, UiController pages)
    {
        var frame = make.PopupWithoutCard(pages, PageName, "");
        // Callers of Init translate the title themselves, so it has no text key.
        frame.Title.Object.Get<LocalizationItem>()!.Destroy();

        var centre = new Vector2(0, Style.H / 2 - CentreY);
        var light = make.Paper.Paint(frame.Card, "Light", static () => UIManager.I.World, static (p, size, world) =>
        {
            var at = P(size.X / 2, size.Y / 2);
            p.Hole(world.Tone(2.4f), LightDepth, Disc(at, LightRadius), world.Tone(6));
            p.Hole(world.Tone(0.4f), LightDepth, Disc(at, LightRadius * 0.8f), world.Tone(3.9f));
        }, "light of a present");
        light.Rect.SizeDelta = new(2 * LightRadius);
        light.Rect.AnchoredPosition = centre;

        var image = new SceneObject("Picture", frame.Card).Add(new Image { IsPointerTarget = false });
        image.Rect.SizeDelta = new(PictureSize);
        image.Rect.AnchoredPosition = centre;

        var ribbon = make.Paper.Paint(frame.Card, "Ribbon", static (p, size) =>
        {
            var (w, h) = (size.X, size.Y);
            var outline = Poly(0, P(0, 0), P(w, 0), P(w - RibbonNotch, h / 2), P(w, h), P(0, h), P(RibbonNotch, h / 2));
            CardParts.Card(p, outline, Style.GoldDark, faceColor: Style.Gold);
        }, "ribbon of a present", overhang: 30);
        ribbon.Rect.Place((Style.W - RibbonWidth) / 2, RibbonTop, RibbonWidth, RibbonHeight);
        var name = make.Paper.Text(ribbon.Rect, "", 52, align: SKTextAlign.Center);
        name.Wraps = false;
        name.Rect.Stretch(2 * RibbonNotch, 0, 2 * RibbonNotch, 0);

        var caption = make.Text(frame.Card, "lbl_taptocontinue", 28, make.World.Tone(1), SKTextAlign.Center);
        caption.Rect.Place(0, 1010, Style.W, 48);

        var animator = frame.Card.Object.Add<Animator>()
            .On("Play", new Clip()
                .Scale(light.Transform, 1, OpenSeconds, from: 0.5f).Fade(light, 1, FadeSeconds, from: 0)
                .Scale(image.Transform, 1, OpenSeconds, from: 0.5f, at: 0.1f, ease: Engine.Ease.OutBack).Fade(image, 1, FadeSeconds, from: 0, at: 0.1f))
            .On("Reverse", new Clip()
                .Scale(image.Transform, 0.5f, FadeSeconds, ease: Engine.Ease.In).Fade(image, 0, FadeSeconds)
                .Fade(light, 0, FadeSeconds, at: 0.1f));
        frame.Object.Add(new QuestsRewardPopup(new(frame, animator, image, name, caption)));
    }

    /// <summary>Sets the reward that the popup shows. Open the page afterwards.</summary>
    /// <param name="image">Image of the reward.</param>
    /// <param name="rewardTypeText">Translated type of the reward, shown as the title.</param>
    /// <param name="ribbonText">Translated name of the reward, or its amount.</param>
    /// <param name="onClosed">Called once, when the player has closed the popup.</param>
    public static void Init(Sprite? image, string rewardTypeText, string ribbonText, Action? onClosed = null)
    {
        if (UiController.GetPanel<QuestsRewardPopup>(PageName) is not { } popup) return;
        popup.parts.Image.Sprite = image;
        popup.parts.Frame.Title.Text = rewardTypeText;
        popup.parts.Ribbon.Text = ribbonText;
        popup.onClosed += onClosed;
    }

    public void OnClick_CloseBtn()
    {
        if (isClosing) return;
        isClosing = true;
        CloseClicked.Raise();
        parts.Animator.SetTrigger("Reverse");
        SoundManager.PlaySound("PopupClose");
        RunDelayed(CloseDelay, Close);
    }

    protected override void OnDisabled() => onClosed = null;

    private void Reveal()
    {
        isClosing = false;
        parts.Frame.Title.Color = UIManager.I.World.Tone(0);
        parts.Caption.Color = UIManager.I.World.Tone(1);
        SoundManager.PlaySound("PrizePopup");
        parts.Animator.SetTrigger("Play");
    }

    /// <summary>Closes the page before running the callback, so that a page opened by the callback receives the keyboard focus.</summary>
    private void Close()
    {
        var callback = onClosed;
        onClosed = null;
        ExtraLayerUI.I.HideAllPanels();
        UiController.Close(PageName);
        callback?.Invoke();
    }

    private sealed record Parts(PopupFrame Frame, Animator Animator, Image Image, Label Ribbon, Label Caption);
}
