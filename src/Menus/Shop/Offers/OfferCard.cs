using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Shop;

/// <summary>Small card with a picture of one item and a line of text below it.</summary>
internal sealed class OfferCard : UIScript
{
    private const float Edge = 11, Foot = 65, TextSize = 28;

    /// <summary>Radius of the item's picture, relative to the size of the card.</summary>
    private const float Reach = 0.33f;

    private readonly Label text;
    private ShownPrize? shown;

    private OfferCard(Label text) => this.text = text;

    /// <summary>Creates an empty card. Call <see cref="Show"/> to fill it.</summary>
    /// <param name="make">Factory for the page elements.</param>
    /// <param name="parent">Parent of the new card.</param>
    /// <param name="button">Makes the card clickable. Pass null for a card that only displays an item.</param>
    public static OfferCard Build(PageMaker make, RectTransform parent, Button? button = null)
    {
        OfferCard? card = null;
        var face = make.Paper.Paint(parent, "Thing", () => (Shown: card!.shown, State: button?.State ?? ControlState.Rest), static (p, s, now) =>
        {
            if (now is not { Shown.Prize: { } prize, State: var state }) return;
            p.Canvas.Translate(0, Style.Strip - CardParts.Show(state));
            CardParts.Card(p, Box(0, 0, s.X, s.Y, Style.Round), Rarity.Colors[prize.Rank], CardParts.Show(state), CardParts.ButtonFace(p, state, gold: false));

            float high = s.Y - Edge - Foot, r = MathF.Min(s.X, high) * Reach;
            var window = Box(Edge, Edge, s.X - 2 * Edge, high, 12);
            Halo.Draw(p, window, P(s.X / 2, Edge + high / 2), r, prize.Rank);
            p.Canvas.ClipPath(window, antialias: true);
            prize.Draw(p, P(s.X / 2, Edge + high / 2), r);
        }, "offer card", overhang: 30);

        var text = make.Paper.Text(face.Rect, "", TextSize, align: SKTextAlign.Center);
        text.Wraps = false;
        text.MinFontSize = 16;
        (text.Rect.AnchorMin, text.Rect.AnchorMax) = (default, new(1, 0));
        (text.Rect.OffsetMin, text.Rect.OffsetMax) = (new(10, 0), new(-10, Foot));
        if (button is not null)
        {
            face.IsTarget = true;
            face.Object.Add(button);
            face.Object.Add<ClickSound>();
        }
        return card = face.Object.Add(new OfferCard(text));
    }

    /// <summary>Shows an item on the card.</summary>
    /// <param name="item">The item.</param>
    /// <param name="label">Text below the picture, or null for the item's name or amount.</param>
    public void Show(Rewards.IRewardItem item, string? label = null)
    {
        var prize = RewardFace.PrizeOf(item);
        shown = new(item.RewardId, prize);
        text.Text = label ?? prize.Label;
    }
}
