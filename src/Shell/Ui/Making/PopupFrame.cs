using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>
/// Common frame of popups: a blurred background, a title, and usually a close button and a card that grows with its content. While the
/// popup is open, the page behind it doesn't receive any input.
/// </summary>
public sealed class PopupFrame : UIScript
{
    /// <summary>Corner radius of the card, in canvas units.</summary>
    public const float CornerRadius = 28;

    /// <summary>Visible height of the coloured strip along the card's bottom edge, in canvas units.</summary>
    public const float StripHeight = 10;

    // Title of a popup without a card
    private const float OpenTitleTop = 34;
    private const float OpenTitleHeight = 96;
    private const float OpenTitleWidth = 944;
    private const float OpenTitleSize = 66;

    // Card and its title
    private const float CardPadding = 40;
    private const float TitleTop = 26;
    private const float TitleSize = 40;

    /// <summary>Space reserved for the close button to the right of the title, in canvas units.</summary>
    private const float CloseButtonWidth = 50;

    /// <summary>How long <see cref="HasJustOpened"/> is true after the popup has started to open, in seconds.</summary>
    private const float DoubleClickSeconds = 0.4f;

    private readonly UIBlurBackClone blur = new();
    private readonly UIOnHardBack back = new();
    private readonly FocusScope focus = new();
    private bool isOpaque;

    /// <summary>When the popup last started to open, as a value of <see cref="Time.InputNow"/>.</summary>
    private double openTime;

    private PopupFrame(RectTransform card, Label title) => (Card, Title) = (card, title);

    /// <summary>
    /// Parent of the popup's content. If the popup has a card, children are arranged from top to bottom and stretched to its width.
    /// Otherwise, this is an area of 1920 by 1080 units without a layout.
    /// </summary>
    public RectTransform Card { get; }

    public Label Title { get; }

    /// <summary>Close button in the corner of the card, or null if there is none.</summary>
    public Button? CloseButton { get; private set; }

    /// <summary>Full-screen button that lets the player click anywhere to continue, or null if the popup has a card.</summary>
    public Button? AnywhereButton { get; private set; }

    /// <summary>Called when the player presses the close button, Escape or the gamepad's back button.</summary>
    public Action? Closed { get => back.Clicked; set => back.Clicked = value; }

    /// <summary>
    /// Whether the popup started to open only a moment ago. Buttons that cost something must ignore clicks during that time. Otherwise, a
    /// double click on the button that opens the popup would also buy something.
    /// </summary>
    public bool HasJustOpened => Time.InputNow < openTime + DoubleClickSeconds;

    /// <summary>Creates a popup that shows its content on a card.</summary>
    /// <param name="make">Factory for the controls.</param>
    /// <param name="parent">Parent of the popup.</param>
    /// <param name="name">Name of the popup's root object.</param>
    /// <param name="titleKey">Text key of the title.</param>
    /// <param name="width">Width of the card, in canvas units.</param>
    /// <param name="strip">Colour of the strip below the card, such as a rarity colour. Pass null for a neutral tone.</param>
    /// <param name="hasCloseButton">Whether the popup has a close button. Pass false if the player has to make a choice.</param>
    public static PopupFrame Build(
        PageMaker make, RectTransform parent, string name,
        string titleKey, float width,
        SKColor? strip = null, bool hasCloseButton = true)
    {
        var root = new SceneObject(name, parent);
        root.Rect.Stretch();
        root.Add<HitArea>();

        var card = make.Paper.Card(root.Rect, strip, CornerRadius, StripHeight);
        card.SizeDelta = new(width, 0);
        card.Object.Add(new VerticalLayout { Padding = new(CardPadding, TitleTop, CardPadding, CardPadding), Spacing = 30, Stretches = true });
        card.Object.Add(new SizeFitter { FitsHeight = true });

        var top = new SceneObject("Top", card).Rect;
        top.Object.Add(new HorizontalLayout { Padding = new(Right: CloseButtonWidth), Alignment = new(0, 0.5f) });
        var title = make.Text(top, titleKey, TitleSize);
        title.Object.Add(new LayoutElement { FlexWeight = 1, CanShrink = true });

        PaperMotion.Panel(card, animatorObject: root);
        var frame = root.Add(new PopupFrame(card, title));
        root.Add(frame.blur);
        root.Add(frame.back);
        if (hasCloseButton) frame.AddCloseButton(make);
        return frame;
    }

    /// <summary>
    /// Adds a coloured strip along the card's bottom edge. Its colour can change, for example with the rarity of the content.
    /// </summary>
    /// <param name="make">Factory for the strip.</param>
    /// <param name="color">Returns the current colour. Called every frame.</param>
    public void AddChangingStrip(PageMaker make, Func<SKColor> color)
    {
        var strip = make.Paper.Paint(Card, "Strip", color, static (p, s, color) =>
        {
            var card = Shape.Box(0, 0, s.X, s.Y, CornerRadius);
            p.Fill(color, Shape.Box(0, StripHeight, s.X, s.Y, CornerRadius).Less(card));
        }, "popup strip", overhang: StripHeight);
        strip.Rect.Stretch();
        strip.Object.Add(new LayoutElement { IsIgnored = true });
    }

    /// <summary>
    /// Creates a full-screen popup without a card. Its content is placed in an area of 1920 by 1080 units. A click anywhere presses
    /// <see cref="AnywhereButton"/>.
    /// </summary>
    /// <param name="make">Factory for the controls.</param>
    /// <param name="parent">Parent of the popup.</param>
    /// <param name="name">Name of the popup's root object.</param>
    /// <param name="titleKey">Text key of the title.</param>
    /// <param name="isOpaque">
    /// Whether the content includes an opaque background. Pass false to show the blurred page behind the popup.
    /// </param>
    public static PopupFrame BuildWithoutCard(PageMaker make, RectTransform parent, string name, string titleKey, bool isOpaque = false)
    {
        var root = new SceneObject(name, parent);
        root.Rect.Stretch();
        root.Add<HitArea>();

        var sheet = new SceneObject("Sheet", root.Rect).Rect;
        sheet.Object.Add<PaperFrame>();
        var title = make.Text(sheet, titleKey, OpenTitleSize, make.World.Tone(0), SKTextAlign.Center);
        title.Rect.Place((Style.W - OpenTitleWidth) / 2, OpenTitleTop, OpenTitleWidth, OpenTitleHeight);

        if (isOpaque) PaperMotion.Page(root.Rect);
        else PaperMotion.Panel(sheet, animatorObject: root);

        var frame = root.Add(new PopupFrame(sheet, title) { AnywhereButton = root.Add<ClickAnywhereButton>(), isOpaque = isOpaque });
        root.Add(frame.blur);
        root.Add(frame.back);
        return frame;
    }

    /// <summary>
    /// Blurs the page behind the popup and moves the keyboard and gamepad focus to the popup. Call this when the popup starts to open.
    /// </summary>
    public void Appear()
    {
        openTime = Time.InputNow;
        blur.IsVisible = !isOpaque;
        SetTypingCapture(true);
        focus.TakeFocus((AnywhereButton ?? FindFirst())?.Object, isOnlyControl: AnywhereButton is not null);
    }

    /// <summary>Removes the blur and returns the focus to the page. Call this when the popup starts to close.</summary>
    public void Vanish()
    {
        blur.IsVisible = false;
        SetTypingCapture(false);
        focus.ReturnFocus();
    }

    /// <summary>
    /// Sets whether typing always goes to the popup's text field. Does nothing unless the popup has exactly one text field.
    /// </summary>
    private void SetTypingCapture(bool on)
    {
        if (Card.Object.GetAllInChildren<TextField>().ToArray() is [var only]) only.ReselectsOnTyping = on;
    }

    /// <summary>Returns the control to select first, preferably a text field or a gold (primary) button.</summary>
    private Selectable? FindFirst()
    {
        var inside = Card.Object.GetAllInChildren<Selectable>().Where(s => s != CloseButton).ToArray();
        return inside.FirstOrDefault(static s => s is TextField || PaperControls.IsGold(s)) ?? inside.FirstOrDefault() ?? CloseButton;
    }

    /// <summary>
    /// Makes the close button the initially selected control, so that players who keep pressing the confirm key don't buy anything by
    /// mistake.
    /// </summary>
    public void SelectCloseButton()
    {
        var events = EventSystem.Current;
        events.FirstSelected = CloseButton!.Object;
        if (events.ShowsFocus) CloseButton.Select();
    }

    private void AddCloseButton(PageMaker make)
    {
        CloseButton = make.Button(Card, icon: Icon.Cross);
        CloseButton.Object.Add<AlwaysPressable>();
        CloseButton.Object.Add(new LayoutElement { IsIgnored = true });
        CloseButton.Rect.Anchor(1, 1).AnchoredPosition = new Vector2(-12);
        CloseButton.Rect.SizeDelta = new(Style.MinTouchSize);
        CloseButton.Clicked += () => Closed?.Invoke();
    }
}
