using System.Numerics;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>The way to one kind of things; gold marks it while there is something new among them.</summary>
internal sealed class ItemTab : UIScript
{
    public const float NewsSize = 26;

    private const float Size = 116, Shift = 14, PictureSize = 76;

    private readonly Button button;
    private readonly SceneObject news;
    private bool isChosen;

    private ItemTab(CustomizeItemType kind, Button button, SceneObject news) => (Kind, this.button, this.news) = (kind, button, news);

    public event Action Clicked { add => button.Clicked += value; remove => button.Clicked -= value; }

    public CustomizeItemType Kind { get; }

    /// <param name="side">The tab stands at its left.</param>
    /// <param name="top">Below its upper edge.</param>
    public static ItemTab Build(PageMaker make, RectTransform side, CustomizeItemType kind, float top)
    {
        ItemTab? tab = null;
        var button = new Button();
        var card = make.Paper.Paint(side, $"{kind}", Draw, "tab", () => (tab?.isChosen, button.State), overhang: 30);
        card.IsTarget = true;
        card.Rect.Place(-Size - Shift - 12, top, Size, Size);
        card.Object.Add(button);
        card.Object.Add<ClickSound>();
        string icon = SettingsProvider.GetGenericCustomizationSettings().CustomizationIcons[kind];
        new SceneObject("Picture", card.Rect).Add(new Image { Sprite = Sprites.Get(icon), IsTarget = false }).Rect.SizeDelta = new(PictureSize);
        var news = make.Paper.Paint(card.Rect, "New", DrawNews, "news", overhang: 0);
        news.Rect.SizeDelta = new(NewsSize);
        news.Rect.Anchor(0, 1).AnchoredPosition = new(8, -8);
        return tab = card.Object.Add(new ItemTab(kind, button, news.Object));

        void Draw(Paper p, Vector2 size)
        {
            bool isChosen = tab?.isChosen == true;
            var face = isChosen ? p.World.Tone(0) : p.World.Tone(button.State == ControlState.Hover ? 0.8f : 1.2f);
            Parts.Card(p, Shape.Box(0, 0, size.X, size.Y, Style.Round), isChosen ? Style.Gold : p.World.Tone(4), isChosen ? 10 : Style.Strip, face);
        }
    }

    public static void DrawNews(Paper p, Vector2 size) => p.Fill(Style.Gold, Shape.Disc(Shape.P(size.X / 2, size.Y / 2), size.X / 2));

    public void Show(bool isChosen)
    {
        this.isChosen = isChosen;
        button.Rect.AnchoredPosition = button.Rect.AnchoredPosition with { X = -Size - 12 - (isChosen ? 0 : Shift) };
        news.SetActive(CustomizationItemSettings.Of(Kind).GetItems().Any(static item => item.BaseState is { Unlocked: true, Seen: false }));
    }
}
