using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>
/// What every popup consists of: the page blurred behind it, one card as high as what stands on it, its title, and a way out over the upper right corner. While
/// it is there, neither the pointer nor keys reach anything behind it.
/// </summary>
public sealed class PopupFrame : UIScript
{
    /// <summary>Of the card: its corners, and what is seen of the strip below it.</summary>
    public const float Round = 28, Strip = 10;

    private const float OpenTitleTop = 34, OpenTitleHeight = 96, OpenTitleWidth = 944, OpenTitleSize = 66;

    private const float Inside = 40, TitleTop = 26, TitleSize = 40, CrossRoom = 50;

    private readonly UIBlurBackClone blur = new();
    private readonly UIOnHardBack back = new();
    private readonly FocusScope keys = new();
    private bool isOpaque;

    private PopupFrame(RectTransform card, Label title) => (Card, Title) = (card, title);

    /// <summary>Takes what the popup shows: each child stands below the one before, and is as wide as the card allows.</summary>
    public RectTransform Card { get; }

    public Label Title { get; }

    /// <summary>The cross over the corner; null if the popup wants an answer.</summary>
    public Button? Cross { get; private set; }

    /// <summary>The whole window as one button; null if the popup is a card.</summary>
    public Button? Anywhere { get; private set; }

    /// <summary>What the cross and Escape do.</summary>
    public Action? Closed { get => back.Clicked; set => back.Clicked = value; }

    /// <param name="strip">Colour of the strip below the card: a rarity or a player; the world's own if null.</param>
    /// <param name="hasCross">Whether the player can leave without an answer.</param>
    public static PopupFrame Build(PageMaker make, RectTransform parent, string name, string titleKey, float width, SKColor? strip = null, bool hasCross = true)
    {
        var root = new SceneObject(name, parent);
        root.Rect.Stretch();
        root.Add<HitArea>();
        var card = make.Paper.Card(root.Rect, strip, Round, Strip);
        card.SizeDelta = new(width, 0);
        card.Object.Add(new VerticalLayout { Padding = new(Inside, TitleTop, Inside, Inside), Spacing = 30, Stretches = true });
        card.Object.Add(new SizeFitter { FitsHeight = true });
        var top = new SceneObject("Top", card).Rect;
        top.Object.Add(new HorizontalLayout { Padding = new(Right: CrossRoom), Alignment = new(0, 0.5f) });
        var title = make.Text(top, titleKey, TitleSize);
        title.Object.Add(new LayoutElement { Flexible = 1, Yields = true });
        PaperMotion.Panel(card, carrier: root);
        var frame = root.Add(new PopupFrame(card, title));
        root.Add(frame.blur);
        root.Add(frame.back);
        if (hasCross) frame.AddCross(make);
        return frame;
    }

    /// <summary>Gives the card the strip of what it is about, which changes.</summary>
    public void FollowStrip(PageMaker make, Func<SKColor> color)
    {
        var strip = make.Paper.Paint(Card, "Strip", color, static (p, s, color) =>
        {
            var card = Shape.Box(0, 0, s.X, s.Y, Round);
            p.Fill(color, Shape.Box(0, Strip, s.X, s.Y, Round).Less(card));
        }, "popup strip", overhang: Strip);
        strip.Rect.Stretch();
        strip.Object.Add(new LayoutElement { IsIgnored = true });
    }

    /// <summary>Without a card: what is shown lies openly over the page, 1920 x 1080 in the middle. It can be clicked <see cref="Anywhere"/>.</summary>
    /// <param name="isOpaque">It has a ground of its own, so that nothing behind it is seen.</param>
    public static PopupFrame BuildOpen(PageMaker make, RectTransform parent, string name, string titleKey, bool isOpaque = false)
    {
        var root = new SceneObject(name, parent);
        root.Rect.Stretch();
        root.Add<HitArea>();
        var sheet = new SceneObject("Sheet", root.Rect).Rect;
        sheet.Object.Add<PaperFrame>();
        var title = make.Text(sheet, titleKey, OpenTitleSize, make.World.Tone(0), SKTextAlign.Center);
        title.Rect.Place((Style.W - OpenTitleWidth) / 2, OpenTitleTop, OpenTitleWidth, OpenTitleHeight);
        if (isOpaque) PaperMotion.Page(root.Rect);
        else PaperMotion.Panel(sheet, carrier: root);
        var frame = root.Add(new PopupFrame(sheet, title) { Anywhere = root.Add<ClickAnywhereButton>(), isOpaque = isOpaque });
        root.Add(frame.blur);
        root.Add(frame.back);
        return frame;
    }

    /// <summary>It begins to come.</summary>
    public void Appear()
    {
        blur.IsVisible = !isOpaque;
        SetCatchingTyping(true);
        keys.Take((Anywhere ?? FindFirst())?.Object, isWhole: Anywhere is not null);
    }

    /// <summary>It begins to go.</summary>
    public void Vanish()
    {
        blur.IsVisible = false;
        SetCatchingTyping(false);
        keys.GiveBack();
    }

    /// <summary>Where there is but one field, all that is typed belongs there.</summary>
    private void SetCatchingTyping(bool on)
    {
        if (Card.Object.GetAllInChildren<TextField>().ToArray() is [var only]) only.CatchesTyping = on;
    }

    /// <summary>Where keys begin: what is to be written, or else the next step.</summary>
    private Selectable? FindFirst()
    {
        var inside = Card.Object.GetAllInChildren<Selectable>().Where(s => s != Cross).ToArray();
        return inside.FirstOrDefault(static s => s is TextField || PaperControls.IsGold(s)) ?? inside.FirstOrDefault() ?? Cross;
    }

    /// <summary>Who just presses on with keys or a game pad closes it, and buys nothing.</summary>
    public void BeginAtCross()
    {
        var events = EventSystem.Current;
        events.FirstSelected = Cross!.Object;
        if (events.ShowsFocus) Cross.Select();
    }

    private void AddCross(PageMaker make)
    {
        Cross = make.Button(Card, icon: Icon.Cross);
        Cross.Object.Add<AlwaysPressable>();
        Cross.Object.Add(new LayoutElement { IsIgnored = true });
        Cross.Rect.Anchor(1, 1).AnchoredPosition = new Vector2(-12);
        Cross.Rect.SizeDelta = new(Style.Touch);
        Cross.Clicked += () => Closed?.Invoke();
    }
}
