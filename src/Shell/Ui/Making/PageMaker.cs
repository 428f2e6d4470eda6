using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Texts;
using SkiaSharp;
using Tamsel.UI;

namespace Kelthorn.Ui;

/// <summary>
/// Creates pages, popups and controls with localised text and click sounds. Use <see cref="Paper"/> for controls that this class doesn't
/// offer.
/// </summary>
public sealed class PageMaker(PaperWorld world)
{
    /// <summary>Height of large buttons and text fields, in canvas units.</summary>
    private const float LargeControlHeight = 96;

    public PaperControls Paper { get; } = new(world);

    public PaperWorld World => world;

    /// <summary>
    /// Creates a page that fills the window and stays hidden until it is opened. Add a component to it that implements
    /// <see cref="IUiScreen"/>.
    /// </summary>
    public static RectTransform Screen(UiController pages, string name)
    {
        var page = new SceneObject(name, pages.Object.Rect).Rect.Stretch();
        PaperMotion.Panel(page);
        pages.AddPage(name, page.Object.Add<UiPanel>(), isPopup: false);
        page.Object.SetActive(false);
        return page;
    }

    /// <summary>
    /// Creates a popup that shows its content on a card, and plays sounds when it opens and closes. Add the content to
    /// <see cref="PopupFrame.Card"/>.
    /// </summary>
    /// <param name="pages">Controller to register the popup with.</param>
    /// <inheritdoc cref="PopupFrame.Build"/>
    public PopupFrame Popup(UiController pages, string name, string titleKey, float width, SKColor? strip = null, bool hasCloseButton = true)
    {
        var frame = AddPopup(pages, name, PopupFrame.Build(this, pages.Object.Rect, name, titleKey, width, strip, hasCloseButton));
        var panel = frame.Object.Get<UiPanel>()!;
        panel.OnShowStarted += static _ => SoundManager.PlaySound("PopupOpen");
        panel.OnHideStarted += static _ => SoundManager.PlaySound("PopupClose");
        return frame;
    }

    /// <summary>Creates a popup that shows its content directly on the page instead of on a card. It plays no sounds of its own.</summary>
    /// <param name="pages">Controller to register the popup with.</param>
    /// <inheritdoc cref="PopupFrame.BuildWithoutCard"/>
    public PopupFrame PopupWithoutCard(UiController pages, string name, string titleKey, bool isOpaque = false) =>
        AddPopup(pages, name, PopupFrame.BuildWithoutCard(this, pages.Object.Rect, name, titleKey, isOpaque));

    /// <summary>Adds a back button and a title to the top of a page, and returns the button. Escape does the same as the button.</summary>
    /// <param name="page">Page to add the button and title to.</param>
    /// <param name="titleKey">Localisation key of the title.</param>
    /// <param name="back">Called to leave the page. Pass null to return to the previous screen.</param>
    public Button TopBar(RectTransform page, string titleKey, Action? back = null)
    {
        back ??= UiController.BackScreen;
        var button = Button(page, icon: Icon.Back);
        button.Rect.Place(Style.SideMargin, Style.TopMargin, Style.MinTouchSize, Style.MinTouchSize);
        button.Clicked += back;
        button.Object.Add<AlwaysPressable>();
        page.Object.Add(new UIOnHardBack { Clicked = back + ClickSound.Play });
        Text(page, titleKey, 40, World.Tone(0)).Rect.Place(Style.SideMargin + 100, Style.TopMargin, 600, Style.MinTouchSize);
        return button;
    }

    /// <summary>Creates a single-line label. The font shrinks if the text doesn't fit.</summary>
    public Label Text(RectTransform parent, string key, float size = 28, SKColor? color = null, SKTextAlign align = SKTextAlign.Left)
    {
        var label = Paper.Text(parent, "", size, color, align: align);
        label.Wraps = false;
        return Localize(label, key);
    }

    /// <summary>Creates a label that wraps its text if it is too wide.</summary>
    public Label MultilineText(RectTransform parent, string key, float size = 28, SKTextAlign align = SKTextAlign.Left) =>
        Localize(Paper.Text(parent, "", size, World.Tone(7), heavy: false, align), key, "text");

    /// <summary>Creates a button with text, an icon or both.</summary>
    /// <param name="key">Localisation key of the text, or an empty string for none.</param>
    /// <inheritdoc cref="PaperControls.Button"/>
    public Button Button(RectTransform parent, string key = "", Icon? icon = null, bool gold = false, float size = 28)
    {
        var button = Paper.Button(parent, key == "" ? "" : Localization.Get(key), icon, gold, size);
        if (button.Object.GetInChildren<Label>(includeInactive: true) is { } label) Localize(label, key);
        button.Object.Add<ClickSound>();
        return button;
    }

    /// <summary>Creates a square button for opening a page, with a caption below.</summary>
    /// <param name="key">Localisation key of the caption.</param>
    /// <inheritdoc cref="PaperControls.PageButton"/>
    public Button PageButton(RectTransform parent, Icon? icon, string key)
    {
        var button = Paper.PageButton(parent, icon, Localization.Get(key));
        Localize(button.Object.GetInChildren<Label>(includeInactive: true)!, key);
        button.Object.Add<ClickSound>();
        return button;
    }

    public Toggle Switch(RectTransform parent, bool isOn = false)
    {
        var toggle = Paper.Switch(parent, isOn);
        toggle.Object.Add<ClickSound>();
        return toggle;
    }

    /// <summary>Creates a text field with the height of a large button.</summary>
    /// <param name="hintKey">Localisation key of the hint that is shown while the field is empty. Pass an empty string for none.</param>
    /// <inheritdoc cref="PaperControls.Field"/>
    public TextField Field(RectTransform parent, string hintKey = "", int maxLength = 0)
    {
        var field = Paper.Field(parent, maxLength: maxLength);
        if (hintKey != "") LocalizationItem.Set(field.Hint, hintKey);
        field.Transform.Parent!.Object.Add(new LayoutElement { PreferredHeight = LargeControlHeight });
        return field;
    }

    /// <summary>Creates a row with an icon and a label on the left. Elements that are added to the row appear on the right.</summary>
    public RectTransform Row(RectTransform parent, Icon icon, string key)
    {
        var row = EmptyRow(parent, key);
        Paper.Icon(row, icon, World.Ink).Rect.SizeDelta = new(48);
        Text(row, key).Object.Add(new LayoutElement { FlexWeight = 1, CanShrink = true });
        return row;
    }

    /// <summary>Creates a row for large buttons. Add them with <see cref="RowButton"/>.</summary>
    public static RectTransform ButtonRow(RectTransform parent)
    {
        var row = EmptyRow(parent, "Answers", LargeControlHeight);
        row.Object.Get<HorizontalLayout>()!.Stretches = true;
        return row;
    }

    /// <summary>Adds a large button to a row. All buttons in the row have the same width.</summary>
    /// <param name="row">Row created by <see cref="ButtonRow"/>.</param>
    /// <param name="key">Localisation key of the button's text.</param>
    /// <param name="gold">Whether the button is gold, which marks the next step. Use no more than one gold button per page.</param>
    public Button RowButton(RectTransform row, string key, bool gold = false)
    {
        var button = Button(row, key, gold: gold, size: 40);
        button.Object.Add(new LayoutElement { PreferredWidth = 0, FlexWeight = 1 });
        return button;
    }

    /// <summary>Registers a popup with its page controller. It stays hidden until it is opened.</summary>
    private static PopupFrame AddPopup(UiController pages, string name, PopupFrame frame)
    {
        var panel = frame.Object.Add<UiPanel>();
        panel.OnShowStarted += _ => frame.Appear();
        panel.OnHideStarted += _ => frame.Vanish();
        frame.Closed = () => UiController.Close(name);
        pages.AddPage(name, panel, isPopup: true);
        frame.Object.SetActive(false);
        return frame;
    }

    /// <summary>Creates a row whose children are arranged from left to right.</summary>
    private static RectTransform EmptyRow(RectTransform parent, string name, float height = 90)
    {
        var row = new SceneObject(name, parent).Rect;
        row.Object.Add(new HorizontalLayout { Spacing = 26, Alignment = new(0, 0.5f) });
        row.Object.Add(new LayoutElement { PreferredHeight = height });
        return row;
    }

    /// <summary>Binds a label to a localisation key, so that its text and font follow the player's language.</summary>
    private static Label Localize(Label label, string key, string style = TextStyler.Main)
    {
        LocalizationItem.Set(label, key);
        label.Object.Add(new TextStyler { StyleName = style });
        return label;
    }
}
