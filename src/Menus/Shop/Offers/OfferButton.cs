using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Services;
using Kelthorn.Ui;
using Morvek.Common;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Shop;

/// <summary>Button on the home page that opens the offers. Cycles through them and shows how much time each has left.</summary>
internal sealed class OfferButton : UIScript
{
    private const float Light = 36, Reach = 27, SignSize = 17, TimeSize = 22;

    /// <summary>How long the button shows each offer, in seconds.</summary>
    private const float RotationPeriod = 3;

    private readonly Parts parts;
    private OfferRuntimeData? offer;
    private ShownPrize? shown;
    private int index = -1;

    private OfferButton(Parts parts)
    {
        this.parts = parts;
        parts.Door.Clicked += () =>
        {
            AnalyticsAggregator.LogUiTestResult(MenuButtonClickId.offer);
            OfferManager.ShowPopup(offer!);
        };
    }

    public static Button Build(PageMaker make, RectTransform parent)
    {
        OfferButton? button = null;
        var door = make.Door(parent, null, "lbl_offers");
        var name = door.Object.GetInChildren<Label>(inactiveToo: true)!;

        var picture = make.Paper.Paint(door.Rect, "Offer", () => button!.shown, static (p, s, shown) =>
        {
            if (shown?.Prize is not { } prize) return;
            p.Fill(Rarity.Worlds[prize.Rank].Tone(0.6f), Disc(P(s.X / 2, s.Y / 2), Light));
            prize.Draw(p, P(s.X / 2, s.Y / 2), Reach);
            Icons.Draw(p, Icon.Offer, P(SignSize, SignSize), SignSize);
        }, overhang: 10);
        picture.Rect.SizeDelta = door.Rect.SizeDelta;

        var time = make.Paper.Text(door.Rect, "", TimeSize, name.Style.Color, align: SkiaSharp.SKTextAlign.Center);
        time.Wraps = false;
        time.Rect.AnchorMin = name.Rect.AnchorMin;
        time.Rect.AnchorMax = name.Rect.AnchorMax;
        time.Rect.AnchoredPosition = name.Rect.AnchoredPosition;
        time.Rect.SizeDelta = name.Rect.SizeDelta;
        button = door.Object.Add(new OfferButton(new(door, name, time.Object.Add<UITimerCounter>())));
        return door;
    }

    protected override void OnEnabled() => StartRoutine(ShowInTurn());

    /// <summary>Cycles through the offers. Once none are left, notifies the home page, which then hides the button.</summary>
    private IEnumerator ShowInTurn()
    {
        while (OfferManager.Offers is { Count: > 0 } offers)
        {
            Show(offers[++index % offers.Count]);
            yield return Wait.Seconds(RotationPeriod);
        }
        OfferManager.RaiseOffersChanged();
    }

    private void Show(OfferRuntimeData next)
    {
        var item = next.GetContents()[0];
        offer = next;
        shown = new(item.RewardId, RewardFace.PrizeOf(item));
        parts.Name.Object.SetActive(next.endless);
        parts.Time.Object.SetActive(!next.endless);
        if (!next.endless) parts.Time.StartTimer(next.TimeLeft);
    }

    private sealed record Parts(Button Door, Label Name, UITimerCounter Time);
}
