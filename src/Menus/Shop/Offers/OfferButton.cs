using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Services;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Shop;

/// <summary>
/// Button on the home page that opens the offers. Cycles through them and shows how much time each has left, or that it has ended.
/// </summary>
internal sealed class OfferButton : UIScript
{
    private const float GlowRadius = 36, ItemRadius = 27, IconSize = 17, TimeTextSize = 22;

    /// <summary>How long the button shows each offer, in seconds.</summary>
    private const float SecondsPerOffer = 3;

    private readonly Parts parts;
    private OfferRuntimeData? offer;
    private ShownPrize? shownPrize;
    private int index = -1;

    private OfferButton(Parts parts)
    {
        this.parts = parts;
        parts.PageButton.Clicked += () =>
        {
            AnalyticsAggregator.LogUiTestResult(MenuButtonClickId.offer);
            OfferManager.ShowPopup(offer!);
        };
    }

    public static Button Build(PageMaker make, RectTransform parent)
    {
        OfferButton? button = null;
        var pageButton = make.PageButton(parent, null, "lbl_offers");
        var name = pageButton.Object.GetInChildren<Label>(includeInactive: true)!;

        var picture = make.Paper.Paint(pageButton.Rect, "Offer", () => button!.shownPrize, static (p, s, shownPrize) =>
        {
            if (shownPrize?.Prize is not { } prize) return;
            p.Fill(Rarity.Worlds[prize.Rank].Tone(0.6f), Disc(P(s.X / 2, s.Y / 2), GlowRadius));
            prize.Draw(p, P(s.X / 2, s.Y / 2), ItemRadius);
            Icons.Draw(p, Icon.Offer, P(IconSize, IconSize), IconSize);
        }, overhang: 10);
        picture.Rect.SizeDelta = pageButton.Rect.SizeDelta;

        var time = make.Paper.Text(pageButton.Rect, "", TimeTextSize, name.Style.Color, align: SkiaSharp.SKTextAlign.Center);
        time.Wraps = false;
        time.Rect.AnchorMin = name.Rect.AnchorMin;
        time.Rect.AnchorMax = name.Rect.AnchorMax;
        time.Rect.AnchoredPosition = name.Rect.AnchoredPosition;
        time.Rect.SizeDelta = name.Rect.SizeDelta;
        button = pageButton.Object.Add(new OfferButton(new(pageButton, name, time.Object.Add<UITimerCounter>())));
        return pageButton;
    }

    protected override void OnEnabled() => StartRoutine(CycleOffers());

    /// <summary>Cycles through the offers. Once none are left, notifies the home page, which then hides the button.</summary>
    private IEnumerator CycleOffers()
    {
        while (OfferManager.Offers is { Count: > 0 } offers)
        {
            Show(offers[++index % offers.Count]);
            yield return Wait.Seconds(SecondsPerOffer);
        }
        OfferManager.RaiseOffersChanged();
    }

    private void Show(OfferRuntimeData next)
    {
        var item = next.GetContents()[0];
        offer = next;
        shownPrize = new(item.RewardId, RewardFace.PrizeOf(item));

        bool hasTimer = next is { endless: false, State: OfferState.Alive };
        LocalizationItem.Set(parts.Name, next.State == OfferState.Expired ? "lbl_offer_over" : "lbl_offers");
        parts.Name.Object.SetActive(!hasTimer);
        parts.Time.Object.SetActive(hasTimer);
        if (hasTimer) parts.Time.StartTimer(next.TimeLeft, onEnd: () => Show(next));
    }

    private sealed record Parts(Button PageButton, Label Name, UITimerCounter Time);
}
