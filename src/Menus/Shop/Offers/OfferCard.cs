using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Shop;

/// <summary>Small card with an image of one item and a line of text below it.</summary>
internal sealed class OfferCard : UIScript
{
    private const float Margin = 11, LabelHeight = 65, TextSize = 28;

    /// <summary>
    /// Radius of the item's image, as a fraction of the card's width or of the height above its text, whichever is smaller.
    /// </summary>
    private const float ItemScale = 0.33f;

    private readonly Label text;
    private ShownPrize? shownPrize;

    private OfferCard(Label text) => this.text = text;

    /// <summary>Creates an empty card. Call <see cref="Show"/> to fill it.</summary>
    /// <param name="make">Factory for the page elements.</param>
    /// <param name="parent">Parent of the new card.</param>
    /// <param name="button">Makes the card clickable. Pass null for a card that only displays an item.</param>
    public static OfferCard Build(PageMaker make, RectTransform parent, Button? button = null)
    {
        OfferCard? card = null;
        var face = make.Paper.Paint(parent, "Thing", () => (Shown: card!.shownPrize, State: button?.State ?? ControlState.Rest), static (p, s, now) =>
        {
            if (now is not { Shown.Prize: { } prize, State: var state }) return;
            p.Canvas.Translate(0, Style.StripHeight - CardParts.GetStripHeight(state));
            CardParts.Card(
                p, Box(0, 0, s.X, s.Y, Style.CornerRadius), Rarity.Colors[prize.Rank],
                CardParts.GetStripHeight(state),
                CardParts.GetButtonColor(p, state, isGold: false));

            float height = s.Y - Margin - LabelHeight, r = MathF.Min(s.X, height) * ItemScale;
            var window = Box(Margin, Margin, s.X - 2 * Margin, height, 12);
            Halo.Draw(p, window, P(s.X / 2, Margin + height / 2), r, prize.Rank);
            p.Canvas.ClipPath(window, antialias: true);
            prize.Draw(p, P(s.X / 2, Margin + height / 2), r);
        }, "offer card", overhang: 30);

        var text = make.Paper.Text(face.Rect, "", TextSize, align: SKTextAlign.Center);
        text.Wraps = false;
        text.MinFontSize = 16;
        (text.Rect.AnchorMin, text.Rect.AnchorMax) = (default, new(1, 0));
        (text.Rect.OffsetMin, text.Rect.OffsetMax) = (new(10, 0), new(-10, LabelHeight));
        if (button is not null)
        {
            face.IsPointerTarget = true;
            face.Object.Add(button);
            face.Object.Add<ClickSound>();
        }
        return card = face.Object.Add(new OfferCard(text));
    }

    /// <summary>Shows an item on the card.</summary>
    /// <param name="item">Item to show.</param>
    /// <param name="label">Text below the image, or null for the item's name or amount.</param>
    public void Show(Rewards.IRewardItem item, string? label = null)
    {
        var prize = RewardFace.PrizeOf(item);
        shownPrize = new(item.RewardId, prize);
        text.Text = label ?? prize.Label;
    }
}
