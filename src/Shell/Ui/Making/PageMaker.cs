using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Texts;
using SkiaSharp;
using Tamsel.UI;

namespace Kelthorn.Ui;

/// <summary>
/// Makes pages and what stands on them: controls of paper that speak the player's language and can be heard. What it doesn't offer, <see cref="Paper"/> does.
/// </summary>
public sealed class PageMaker(PaperWorld world)
{
    private const float AnswerHeight = 96;

    public PaperControls Paper { get; } = new(world);

    public PaperWorld World => world;

    /// <summary>A screen that fills the window; it is hidden until it is asked for. Its script is an <see cref="IUiScreen"/> on the same object.</summary>
    public static RectTransform Screen(UiController pages, string name)
    {
        var page = new SceneObject(name, pages.Object.Rect).Rect.Stretch();
        PaperMotion.Panel(page);
        pages.AddPage(name, page.Object.Add<UiPanel>(), isPopup: false);
        page.Object.SetActive(false);
        return page;
    }

    /// <summary>A page that lies over the screens. Fill its card. It is heard when it comes and when it goes.</summary>
    /// <inheritdoc cref="PopupFrame.Build"/>
    public PopupFrame Popup(UiController pages, string name, string titleKey, float width, SKColor? strip = null, bool hasCross = true)
    {
        var frame = AddPopup(pages, name, PopupFrame.Build(this, pages.Object.Rect, name, titleKey, width, strip, hasCross));
        var panel = frame.Object.Get<UiPanel>()!;
        panel.OnShowStarted += static _ => SoundManager.PlaySound("PopupOpen");
        panel.OnHideStarted += static _ => SoundManager.PlaySound("PopupClose");
        return frame;
    }

    /// <summary>What is shown in it brings its own sounds.</summary>
    /// <inheritdoc cref="PopupFrame.BuildOpen"/>
    public PopupFrame OpenPopup(UiController pages, string name, string titleKey, bool isOpaque = false) =>
        AddPopup(pages, name, PopupFrame.BuildOpen(this, pages.Object.Rect, name, titleKey, isOpaque));

    /// <summary>What every page has at its top: the way back, which Escape knows too, and its name.</summary>
    /// <param name="back">To the screens before unless told otherwise.</param>
    public Button TopBar(RectTransform page, string titleKey, Action? back = null)
    {
        back ??= UiController.BackScreen;
        var button = Button(page, icon: Icon.Back);
        button.Rect.Place(Style.Side, Style.Top, Style.Touch, Style.Touch);
        button.Clicked += back;
        button.Object.Add<AlwaysPressable>();
        page.Object.Add(new UIOnHardBack { Clicked = back + ClickSound.Play });
        Text(page, titleKey, 40, World.Tone(0)).Rect.Place(Style.Side + 100, Style.Top, 600, Style.Touch);
        return button;
    }

    /// <summary>A name, a number, a heading: it stays on one line and becomes smaller where it has no room.</summary>
    public Label Text(RectTransform parent, string key, float size = 28, SKColor? color = null, SKTextAlign align = SKTextAlign.Left)
    {
        var label = Paper.Text(parent, "", size, color, align: align);
        label.Wraps = false;
        return Localize(label, key);
    }

    /// <summary>Sentences: as many lines as they need.</summary>
    public Label Sentence(RectTransform parent, string key, float size = 28, SKTextAlign align = SKTextAlign.Left) =>
        Localize(Paper.Text(parent, "", size, World.Tone(7), heavy: false, align), key, "text");

    /// <inheritdoc cref="PaperControls.Button"/>
    public Button Button(RectTransform parent, string key = "", Icon? icon = null, bool gold = false, float size = 28)
    {
        var button = Paper.Button(parent, key == "" ? "" : Localization.Get(key), icon, gold, size);
        if (button.Object.GetInChildren<Label>(inactiveToo: true) is { } label) Localize(label, key);
        button.Object.Add<ClickSound>();
        return button;
    }

    /// <inheritdoc cref="PaperControls.Door"/>
    public Button Door(RectTransform parent, Icon? icon, string key)
    {
        var door = Paper.Door(parent, icon, Localization.Get(key));
        Localize(door.Object.GetInChildren<Label>(inactiveToo: true)!, key);
        door.Object.Add<ClickSound>();
        return door;
    }

    public Toggle Switch(RectTransform parent, bool isOn = false)
    {
        var toggle = Paper.Switch(parent, isOn);
        toggle.Object.Add<ClickSound>();
        return toggle;
    }

    /// <inheritdoc cref="PaperControls.Field"/>
    public TextField Field(RectTransform parent, string hintKey = "", int limit = 0)
    {
        var field = Paper.Field(parent, limit: limit);
        if (hintKey != "") LocalizationItem.Set(field.Hint, hintKey);
        field.Transform.Parent!.Object.Add(new LayoutElement { PreferredHeight = AnswerHeight });
        return field;
    }

    /// <summary>A line with an icon and a text on the left. What is added to it stands on the right.</summary>
    public RectTransform Row(RectTransform parent, Icon icon, string key)
    {
        var row = Line(parent, key);
        Paper.Icon(row, icon, World.Ink).Rect.SizeDelta = new(48);
        Text(row, key).Object.Add(new LayoutElement { Flexible = 1, Yields = true });
        return row;
    }

    /// <summary>Room for answers side by side.</summary>
    public static RectTransform Answers(RectTransform parent)
    {
        var row = Line(parent, "Answers", AnswerHeight);
        row.Object.Get<HorizontalLayout>()!.Stretches = true;
        return row;
    }

    /// <summary>A large button that shares its row with the others.</summary>
    /// <param name="row">From <see cref="Answers"/>.</param>
    public Button Answer(RectTransform row, string key, bool gold = false)
    {
        var button = Button(row, key, gold: gold, size: 40);
        button.Object.Add(new LayoutElement { PreferredWidth = 0, Flexible = 1 });
        return button;
    }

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

    private static RectTransform Line(RectTransform parent, string name, float height = 90)
    {
        var row = new SceneObject(name, parent).Rect;
        row.Object.Add(new HorizontalLayout { Spacing = 26, Alignment = new(0, 0.5f) });
        row.Object.Add(new LayoutElement { PreferredHeight = height });
        return row;
    }

    private static Label Localize(Label label, string key, string style = TextStyler.Main)
    {
        LocalizationItem.Set(label, key);
        label.Object.Add(new TextStyler { StyleName = style });
        return label;
    }
}
