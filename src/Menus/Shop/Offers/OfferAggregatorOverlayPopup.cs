using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Services;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Shop;

/// <summary>Shows an offer, and at its sides those before and after it: a click brings one into the middle. Its arguments are the offer to begin with, and whether it comes by itself.</summary>
public sealed class OfferAggregatorOverlayPopup : StandardOverlayPopup
{
    private const float Width = 1265, Height = 546, Window = 500, NameRoom = 82, Left = Window + 44, Room = Width - 80 - Left, ThingHeight = 326, Gap = 16;
    private const float LineTop = 386, ButtonHeight = 96, TickSize = 76, SideWidth = 220, SideHeight = 300;
    private const float TurnSeconds = 0.12f, Way = 90, CountSeconds = 0.6f, AfterBuySeconds = 0.9f;

    private readonly Parts parts;
    private IReadOnlyList<OfferRuntimeData> offers = [];
    private int index, rank;
    private bool isUnasked;

    private OfferAggregatorOverlayPopup(Parts parts) : base(parts.Frame)
    {
        this.parts = parts;
        parts.Frame.Closed = Close;
        On(parts.Buy, Buy);
        On(parts.Before.Button, () => Turn(-1));
        On(parts.After.Button, () => Turn(1));
    }

    private OfferRuntimeData Offer => offers[index];

    internal static OfferAggregatorOverlayPopup Build(PageMaker make, Transform? parent)
    {
        OfferAggregatorOverlayPopup? popup = null;
        var (frame, place, preview) = LotPreview.BuildCard(make, parent, "Offers", "lbl_offers", new(Width, Height), Window, () => popup?.rank ?? 0, NameRoom);
        var name = make.Paper.Text(place, "", 40, align: SKTextAlign.Center);
        name.Rect.Place(30, Height - NameRoom + 4, Window - 60, 64);
        var things = new SceneObject("Others", place).Rect.Place(Left, 0, Room, ThingHeight);
        things.Object.Add(new HorizontalLayout { Spacing = Gap, Stretches = true });
        OfferCard[] others = [.. Enumerable.Range(0, 3).Select(_ => OfferCard.Build(make, things))];
        foreach (var other in others) other.Object.Add(new LayoutElement { PreferredWidth = 0, Flexible = 1 });

        var time = make.Paper.Tagged(place, Icon.Clock, "", color: make.World.Tone(6));
        time.Rect.Parent!.Object.Rect.Pivot = new(0, 0.5f);
        time.Rect.Parent.Object.Rect.Anchor(0, 1).AnchoredPosition = new(Left, -LineTop - 20);
        var worth = make.Paper.Tagged(place, Icon.Gem, "", color: make.World.Tone(5.4f));
        var former = worth.Rect.Parent!.Object.Rect;
        former.Pivot = new(1, 0.5f);
        former.Anchor(0, 1).AnchoredPosition = new(Left + Room, -LineTop - 20);
        var stroke = make.Paper.Paint(former, "Struck", static (p, s) => p.Line(Shape.P(0, s.Y / 2 + 4), Shape.P(s.X, s.Y / 2 - 4), 4, p.World.Tone(5.4f)), "struck offer", overhang: 4);
        stroke.Object.Add(new LayoutElement { IsIgnored = true });
        stroke.Rect.Stretch(-8, 0, -8, 0);

        var buy = make.Button(place, "lbl_buy", gold: true, size: 40);
        buy.Rect.Place(Left, Height - ButtonHeight, Room, ButtonHeight);
        var price = ShopState.Store.Currency is { } currency ? make.Paper.AddPrice(buy, GamePictures.IconOf(currency)!.Value, 0) : null;
        PaperControls.SetCosts(buy, costs: true);
        var done = make.Paper.Paint(place, "Done", static (p, s) => CardParts.Tick(p, Shape.P(s.X / 2, s.Y / 2), s.X / 2), "done", overhang: 0);
        done.Rect.Place(Left + (Room - TickSize) / 2, Height - (ButtonHeight + TickSize) / 2, TickSize, TickSize);
        var (before, after) = (AddSide(-1), AddSide(1));
        frame.Card.BringToFront();
        return popup = frame.Object.Add(new OfferAggregatorOverlayPopup(
            new(frame, preview, name, others, time, worth, buy, price, done.Object, before, after, place.Object.GetOrAdd<CanvasGroup>())));

        // Halfway between the card and the edge of the window, whatever its width.
        Side AddSide(int side)
        {
            var button = new Button();
            var card = OfferCard.Build(make, frame.Object.Rect, button);
            card.Object.Rect.SizeDelta = new(SideWidth, SideHeight);
            card.Object.Rect.Anchor(0.5f + side * 0.25f, 0.5f).AnchoredPosition = new(side * Width / 4, 0);
            return new(button, card);
        }
    }

    public override void Setup(object[] args)
    {
        (offers, isUnasked) = (OfferManager.Offers, args.ElementAtOrDefault(1) is true);
        index = Math.Max(0, offers.IndexOf(offer => offer == args.ElementAtOrDefault(0)));
        if (offers.Count == 0 && args is [OfferRuntimeData gone, ..]) offers = [gone];
        ShowOffer();
    }

    public override void Show()
    {
        base.Show();
        if (isUnasked) parts.Frame.BeginAtCross();
        if (ShopState.Store.Currency is { } currency) ExtraLayerUI.I.ShowPurse(currency);
        OfferRuntimeData.PurchaseEnded += OnPurchaseEnded;
        StartRoutine(Count());
    }

    public override void Hide(bool notify)
    {
        StopAllRoutines();
        Leave();
        if (ShopState.Store.Currency is { } currency) ExtraLayerUI.I.HidePurse(currency);
        base.Hide(notify);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Leave();
    }

    private void Leave() => OfferRuntimeData.PurchaseEnded -= OnPurchaseEnded;

    private void ShowOffer()
    {
        var contents = Offer.GetContents();
        var main = RewardFace.PrizeOf(contents[0]);
        rank = main.Rank;
        LocalizationItem.Set(parts.Frame.Title, Offer.caption);
        parts.Preview.Show(contents[0], main);
        (parts.Name.Text, parts.Name.Color) = (main.Amount > 1 ? $"{main.Name} {main.Label}" : main.Name, Rarity.Worlds[rank].Tone(0));
        for (int i = 0; i < parts.Others.Count; i++)
        {
            parts.Others[i].Object.SetActive(i + 1 < contents.Count);
            if (i + 1 < contents.Count) parts.Others[i].Show(contents[i + 1]);
        }
        ShowSide(parts.Before, index - 1);
        ShowSide(parts.After, index + 1);
        int worth = Offer.GetWorth();
        parts.Worth.Text = NumberFormatHelper.Format(worth);
        parts.Worth.Rect.Parent!.Object.SetActive(ShopState.Store.Currency is not null && worth > Offer.price);
        string price = ShopState.Store.GetPriceText(Offer.price);
        if (parts.Price is { } label) label.Text = price;
        else LocalizationItem.Set(parts.Buy.Object.GetInChildren<Label>(inactiveToo: true)!, $"[lbl_buy] {price}");
        parts.Done.SetActive(Offer.State == OfferState.Purchased);
        parts.Buy.Object.SetActive(Offer.State != OfferState.Purchased);
        ShowTime();
        if (Offer.isSeen) return;
        Offer.isSeen = true;
        if (Offer == ProfileManager.Profile.SpendingProfile.payAbilityCheckOffer) AnalyticsAggregator.LogEvent(AnalyticsEventType.FirstOfferAppearance);
        ProfileManager.AskForSave(withCloud: false);
    }

    private void ShowSide(Side side, int at)
    {
        bool exists = at >= 0 && at < offers.Count;
        side.Button.Object.SetActive(exists);
        if (exists) side.Card.Show(offers[at].GetContents()[0], Localization.Get(offers[at].caption));
    }

    /// <summary>An offer whose time runs out while the player looks at it stays until he goes.</summary>
    private void ShowTime()
    {
        bool isOver = Offer.State == OfferState.Expired;
        parts.Time.Rect.Parent!.Object.SetActive(!Offer.endless && Offer.State != OfferState.Purchased);
        parts.Time.Text = isOver ? Localization.Get("lbl_offer_over") : Localization.Get("lbl_timeleft").Replace("{0}", UITimerCounter.Describe(Offer.TimeLeft));
        parts.Buy.Interactable = Offer.State == OfferState.Alive;
    }

    private IEnumerator Count()
    {
        while (true)
        {
            ShowTime();
            yield return Wait.RealSeconds(1);
        }
    }

    /// <summary>What is on the card goes to one side, and the next offer comes from the other.</summary>
    private void Turn(int by)
    {
        int next = index + by;
        if (next < 0 || next >= offers.Count || parts.Group.Alpha < 1) return;
        var place = parts.Group.Object.Rect;
        float rest = place.AnchoredPosition.X;
        this.Tween(0, 1, TurnSeconds, part => Move(-by * part, 1 - part), Ease.In, () =>
        {
            index = next;
            ShowOffer();
            this.Tween(1, 0, TurnSeconds, part => Move(by * part, 1 - part));
        });

        void Move(float part, float alpha)
        {
            place.AnchoredPosition = new(rest + part * Way, place.AnchoredPosition.Y);
            parts.Group.Alpha = alpha;
        }
    }

    private void Buy()
    {
        var wanted = Offer;
        if (wanted.Buy())
        {
            ShowTime();
            return;
        }
        int missing = ShopState.Store.Currency is { } currency ? (int)wanted.price - ProfileManager.GetResource(currency) : 0;
        Close();
        if (wanted.IsForSale && missing > 0) NotEnoughResPopup.Show(ShopState.Store.Currency!.Value, missing, () => OfferManager.ShowPopup(wanted));
    }

    private void OnPurchaseEnded(OfferRuntimeData offer, IReadOnlyList<GrantedReward>? given)
    {
        if (given is null) ShowTime();
        else StartRoutine(ShowPurchase(offer, given));
    }

    /// <summary>The player has it already.</summary>
    private IEnumerator ShowPurchase(OfferRuntimeData offer, IReadOnlyList<GrantedReward> given)
    {
        SoundManager.PlaySound("BuyItem");
        if (offer == Offer)
        {
            parts.Buy.Object.SetActive(false);
            parts.Done.SetActive(true);
            ShowTime();
        }
        if (ShopState.Store.Currency is { } currency && ExtraLayerUI.Exists && ExtraLayerUI.I.FindShown(currency) is { } purse)      // not while scenes change
        {
            int left = ProfileManager.GetResource(currency);
            StartRoutine(purse.AnimateValue(left + (int)offer.price, left, CountSeconds));
        }
        yield return Wait.Seconds(AfterBuySeconds);
        Close();
        ReceiveRewardPopup.ShowRewards(given);
    }

    private sealed record Side(Button Button, OfferCard Card);

    private sealed record Parts(
        PopupFrame Frame, LotPreview Preview, Label Name, IReadOnlyList<OfferCard> Others, Label Time, Label Worth, Button Buy, Label? Price, SceneObject Done, Side Before, Side After,
        CanvasGroup Group);
}
