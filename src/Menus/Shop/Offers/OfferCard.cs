using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Shop;

/// <summary>One thing in its light on a small card, and a line below it.</summary>
internal sealed class OfferCard : UIScript
{
    private const float Edge = 11, Foot = 65, Reach = 0.33f, TextSize = 28;

    private readonly Label text;
    private ShownPrize? shown;

    private OfferCard(Label text) => this.text = text;

    /// <param name="button">If it can be pressed.</param>
    public static OfferCard Build(PageMaker make, RectTransform parent, Button? button = null)
    {
        OfferCard? card = null;
        var face = make.Paper.Paint(parent, "Thing", () => (card!.shown, State: button?.State ?? ControlState.Rest), static (p, s, now) =>
        {
            if (now is not { shown.Prize: { } prize, State: var state }) return;
            p.Canvas.Translate(0, Style.Strip - CardParts.Show(state));
            CardParts.Card(p, Box(0, 0, s.X, s.Y, Style.Round), Rarity.Colors[prize.Rank], CardParts.Show(state), CardParts.ButtonFace(p, state, gold: false));
            float high = s.Y - Edge - Foot, r = MathF.Min(s.X, high) * Reach;
            var window = Box(Edge, Edge, s.X - 2 * Edge, high, 12);
            Halo.Draw(p, window, P(s.X / 2, Edge + high / 2), r, prize.Rank);
            p.Canvas.ClipPath(window, antialias: true);
            prize.Draw(p, P(s.X / 2, Edge + high / 2), r);
        }, "offer card", overhang: 30);
        var text = make.Paper.Text(face.Rect, "", TextSize, align: SKTextAlign.Center);
        (text.Wraps, text.MinFontSize) = (false, 16);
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

    /// <param name="label">In place of the thing's own.</param>
    public void Show(Rewards.IRewardItem item, string? label = null)
    {
        var prize = RewardFace.PrizeOf(item);
        shown = new(item.RewardId, prize);
        text.Text = label ?? prize.Label;
    }
}
