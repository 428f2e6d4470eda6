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

/// <summary>
/// Popup that shows one offer in the centre, with the previous and the next offer beside it. Clicking one of these moves it to the centre.
/// Takes two arguments: the offer to show first and, optionally, whether the popup opens automatically.
/// </summary>
public sealed class OfferAggregatorOverlayPopup : StandardOverlayPopup
{
    private const float Width = 1265, Height = 546, PreviewWidth = 500, NameHeight = 82, Gap = 16;

    /// <summary>Left edge of the details beside the preview, in canvas units from the left edge of the card's contents.</summary>
    private const float DetailsLeft = PreviewWidth + 44;

    /// <summary>Width of the details next to the preview, in canvas units. The 80 is the horizontal padding of the card.</summary>
    private const float DetailsWidth = Width - 80 - DetailsLeft;

    private const float ItemsHeight = 326, InfoTop = 386, ButtonHeight = 96, TickSize = 76, SideWidth = 220, SideHeight = 300;

    /// <summary>How long an offer takes to slide in or out, in seconds.</summary>
    private const float SlideSeconds = 0.12f;

    /// <summary>Distance that an offer slides while it fades, in canvas units.</summary>
    private const float SlideDistance = 90;

    /// <summary>How long the currency counter takes to count down after a purchase, in seconds.</summary>
    private const float CountSeconds = 0.6f;

    /// <summary>Delay between a purchase and the display of its rewards, in seconds.</summary>
    private const float RewardsDelay = 0.9f;

    private readonly Parts parts;
    private IReadOnlyList<OfferRuntimeData> offers = [];
    private int index;

    /// <summary>Rarity of the offer's main item, from 0 to 3.</summary>
    private int rank;
    private bool isAutomatic;

    /// <summary>Purchased rewards that the player hasn't been shown yet. They appear when the popup closes.</summary>
    private IReadOnlyList<GrantedReward> unshownRewards = [];

    private OfferAggregatorOverlayPopup(Parts parts) : base(parts.Frame)
    {
        this.parts = parts;
        parts.Frame.Closed = Close;
        OnClick(parts.Buy, Buy);
        OnClick(parts.Previous.Button, () => SwitchOffer(-1));
        OnClick(parts.Next.Button, () => SwitchOffer(1));
    }

    public override bool IsFinished => unshownRewards.Count > 0;

    private OfferRuntimeData Offer => offers[index];

    internal static OfferAggregatorOverlayPopup Build(PageMaker make, Transform? parent)
    {
        OfferAggregatorOverlayPopup? popup = null;
        var (frame, content, preview) = LotPreview.BuildCard(
            make, parent, "Offers", "lbl_offers", new(Width, Height), PreviewWidth, () => popup?.rank ?? 0, NameHeight);
        var name = make.Paper.Text(content, "", 40, align: SKTextAlign.Center);
        name.Rect.Place(30, Height - NameHeight + 4, PreviewWidth - 60, 64);

        var itemRow = new SceneObject("Others", content).Rect.Place(DetailsLeft, 0, DetailsWidth, ItemsHeight);
        itemRow.Object.Add(new HorizontalLayout { Spacing = Gap, Stretches = true });
        OfferCard[] otherItems = [.. Enumerable.Range(0, 3).Select(_ => OfferCard.Build(make, itemRow))];
        foreach (var other in otherItems) other.Object.Add(new LayoutElement { PreferredWidth = 0, FlexWeight = 1 });

        var time = make.Paper.IconLabel(content, Icon.Clock, "", color: make.World.Tone(6));
        time.Rect.Parent!.Object.Rect.Pivot = new(0, 0.5f);
        time.Rect.Parent.Object.Rect.Anchor(0, 1).AnchoredPosition = new(DetailsLeft, -InfoTop - 20);
        var worth = make.Paper.IconLabel(content, Icon.Gem, "", color: make.World.Tone(5.4f));

        var worthTag = worth.Rect.Parent!.Object.Rect;
        worthTag.Pivot = new(1, 0.5f);
        worthTag.Anchor(0, 1).AnchoredPosition = new(DetailsLeft + DetailsWidth, -InfoTop - 20);
        var strikethrough = make.Paper.Paint(
            worthTag, "Struck",
            static (p, s) => p.Line(Shape.P(0, s.Y / 2 + 4), Shape.P(s.X, s.Y / 2 - 4), 4, p.World.Tone(5.4f)),
            "struck offer", overhang: 4);
        strikethrough.Object.Add(new LayoutElement { IsIgnored = true });
        strikethrough.Rect.Stretch(-8, 0, -8, 0);

        var buy = make.Button(content, "lbl_buy", gold: true, size: 40);
        buy.Rect.Place(DetailsLeft, Height - ButtonHeight, DetailsWidth, ButtonHeight);
        var price = ShopState.Store.Currency is { } currency ? make.Paper.AddPrice(buy, GamePictures.IconOf(currency)!.Value, 0) : null;
        PaperControls.SetHasCost(buy, hasCost: true);
        var done = make.Paper.Paint(
            content, "Done", static (p, s) => CardParts.Tick(p, Shape.P(s.X / 2, s.Y / 2), s.X / 2), "done", overhang: 0);
        done.Rect.Place(DetailsLeft + (DetailsWidth - TickSize) / 2, Height - (ButtonHeight + TickSize) / 2, TickSize, TickSize);

        var sides = new SceneObject("Sides", frame.Object.Rect).Rect.Stretch();
        var previous = AddSide(-1);
        var next = AddSide(1);
        frame.Card.BringToFront();
        return popup = frame.Object.Add(new OfferAggregatorOverlayPopup(new(
            Frame: frame,
            Preview: preview,
            Name: name,
            OtherItems: otherItems,
            Time: time,
            Worth: worth,
            Buy: buy,
            Price: price,
            Done: done.Object,
            Previous: previous,
            Next: next,
            Sides: sides.Object.Add<CanvasGroup>(),
            Group: content.Object.GetOrAdd<CanvasGroup>())));

        // Places the offer halfway between the card and the edge of the window, however wide the window is.
        Side AddSide(int side)
        {
            var button = new Button();
            var card = OfferCard.Build(make, sides, button);
            card.Object.Rect.SizeDelta = new(SideWidth, SideHeight);
            card.Object.Rect.Anchor(0.5f + side * 0.25f, 0.5f).AnchoredPosition = new(side * Width / 4, 0);
            return new(button, card);
        }
    }

    public override void Setup(object[] args)
    {
        offers = OfferManager.Offers;
        isAutomatic = args.ElementAtOrDefault(1) is true;
        index = Math.Max(0, offers.IndexOf(offer => offer == args.ElementAtOrDefault(0)));
        if (offers.Count == 0 && args is [OfferRuntimeData requestedOffer, ..]) offers = [requestedOffer]; // sold out or expired before the popup opened
        ShowOffer();
    }

    public override void Show()
    {
        base.Show();
        if (isAutomatic) parts.Frame.SelectCloseButton();
        if (ShopState.Store.Currency is { } currency) ExtraLayerUI.I.ShowTopBarCounter(currency);
        OfferRuntimeData.PurchaseEnded += OnPurchaseEnded;
        StartRoutine(UpdateStatus());
    }

    public override void Hide(bool notify)
    {
        StopAllRoutines();
        Unsubscribe();
        if (ShopState.Store.Currency is { } currency) ExtraLayerUI.I.HideTopBarCounter(currency);
        base.Hide(notify);

        if (unshownRewards.Count == 0) return;
        var rewards = unshownRewards;
        unshownRewards = [];
        ReceiveRewardPopup.ShowRewards(rewards);
    }

    /// <summary>Lets the offers beside the card fade together with it.</summary>
    protected override void OnLateFrame() => parts.Sides.Alpha = parts.Frame.Card.Object.Get<CanvasGroup>()!.Alpha;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Unsubscribe();
    }

    private void Unsubscribe() => OfferRuntimeData.PurchaseEnded -= OnPurchaseEnded;

    private void ShowOffer()
    {
        var contents = Offer.GetContents();
        var main = RewardFace.PrizeOf(contents[0]);
        rank = main.Rank;
        LocalizationItem.Set(parts.Frame.Title, Offer.caption);
        parts.Preview.Show(contents[0], main);

        parts.Name.Text = main.Amount > 1 ? $"{main.Name} {main.Label}" : main.Name;
        parts.Name.Color = Rarity.Worlds[rank].Tone(0);
        for (int i = 0; i < parts.OtherItems.Count; i++)
        {
            parts.OtherItems[i].Object.SetActive(i + 1 < contents.Count);
            if (i + 1 < contents.Count) parts.OtherItems[i].Show(contents[i + 1]);
        }

        int worth = Offer.GetWorth();
        parts.Worth.Text = NumberFormatHelper.Format(worth);
        parts.Worth.Rect.Parent!.Object.SetActive(ShopState.Store.Currency is not null && worth > Offer.price);
        string price = ShopState.Store.GetPriceText(Offer.price);
        if (parts.Price is { } label) label.Text = price;
        else LocalizationItem.Set(parts.Buy.Object.GetInChildren<Label>(includeInactive: true)!, $"[lbl_buy] {price}");
        parts.Done.SetActive(Offer.State == OfferState.Purchased);
        parts.Buy.Object.SetActive(Offer.State != OfferState.Purchased);

        ShowStatus();
        if (Offer.isSeen) return;

        Offer.isSeen = true;
        if (Offer == ProfileManager.Profile.SpendingProfile.payAbilityCheckOffer)
            AnalyticsAggregator.LogEvent(AnalyticsEventType.FirstOfferAppearance);
        ProfileManager.AskForSave(withCloud: false);
    }

    private void ShowSide(Side side, int offerIndex)
    {
        bool exists = offerIndex >= 0 && offerIndex < offers.Count;
        side.Button.Object.SetActive(exists);
        if (!exists) return;
        var offer = offers[offerIndex];
        side.Card.Show(offer.GetContents()[0], Localization.Get(offer.State == OfferState.Expired ? "lbl_offer_over" : offer.caption));
    }

    /// <summary>
    /// Updates everything that changes when an offer ends: the remaining time, the buy button, and the titles beside the card. Offers that
    /// have ended stay visible, but can no longer be bought.
    /// </summary>
    private void ShowStatus()
    {
        ShowSide(parts.Previous, index - 1);
        ShowSide(parts.Next, index + 1);

        bool isOver = Offer.State == OfferState.Expired;
        parts.Time.Rect.Parent!.Object.SetActive(!Offer.endless && Offer.State is OfferState.Alive or OfferState.Expired);
        parts.Time.Text = isOver
            ? Localization.Get("lbl_offer_over")
            : Localization.Get("lbl_timeleft").Replace("{0}", UITimerCounter.Describe(Offer.TimeLeft));
        parts.Buy.Interactable = Offer.State == OfferState.Alive;
    }

    private IEnumerator UpdateStatus()
    {
        while (true)
        {
            ShowStatus();
            yield return Wait.RealSeconds(1);
        }
    }

    /// <summary>Slides the current offer out to one side and its neighbour in from the other.</summary>
    /// <param name="direction">Pass 1 for the next offer or -1 for the previous one.</param>
    private void SwitchOffer(int direction)
    {
        int next = index + direction;
        if (next < 0 || next >= offers.Count || parts.Group.Alpha < 1) return;

        var content = parts.Group.Object.Rect;
        float restX = content.AnchoredPosition.X;
        this.Tween(0, 1, SlideSeconds, progress => Move(-direction * progress, 1 - progress), Ease.In, () =>
        {
            index = next;
            ShowOffer();
            this.Tween(1, 0, SlideSeconds, progress => Move(direction * progress, 1 - progress));
        });

        void Move(float offset, float alpha)
        {
            content.AnchoredPosition = new(restX + offset * SlideDistance, content.AnchoredPosition.Y);
            parts.Group.Alpha = alpha;
        }
    }

    private void Buy()
    {
        if (parts.Frame.HasJustOpened) return;
        var requestedOffer = Offer;
        bool isStarted = requestedOffer.Buy();
        if (isStarted || requestedOffer.State == OfferState.Expired)
        {
            ShowStatus();
            return;
        }
        int missing = ShopState.Store.Currency is { } currency ? (int)requestedOffer.price - ProfileManager.GetResource(currency) : 0;
        Close();
        if (requestedOffer.IsForSale && missing > 0)
            NotEnoughResPopup.Show(ShopState.Store.Currency!.Value, missing, () => OfferManager.ShowPopup(requestedOffer));
    }

    private void OnPurchaseEnded(OfferRuntimeData offer, IReadOnlyList<GrantedReward>? given)
    {
        if (given is null)
        {
            ShowStatus();
            return;
        }
        unshownRewards = [.. unshownRewards, .. given];
        StartRoutine(ShowPurchase(offer));
    }

    /// <summary>Plays the purchase animation and then closes the popup. The rewards have already been added to the profile.</summary>
    private IEnumerator ShowPurchase(OfferRuntimeData offer)
    {
        SoundManager.PlaySound("BuyItem");
        if (offer == Offer)
        {
            parts.Buy.Object.SetActive(false);
            parts.Done.SetActive(true);
            ShowStatus();
        }

        // The counters don't exist while the scene changes.
        if (ShopState.Store.Currency is { } currency && ExtraLayerUI.Exists && ExtraLayerUI.I.FindShown(currency) is { } counter)
        {
            int left = ProfileManager.GetResource(currency);
            StartRoutine(counter.AnimateValue(left + (int)offer.price, left, CountSeconds));
        }

        yield return Wait.Seconds(RewardsDelay);
        Close();
    }

    private sealed record Side(Button Button, OfferCard Card);

    private sealed record Parts(
        PopupFrame Frame, LotPreview Preview, Label Name, IReadOnlyList<OfferCard> OtherItems, Label Time, Label Worth, Button Buy, Label? Price,
        SceneObject Done, Side Previous, Side Next, CanvasGroup Sides, CanvasGroup Group);
}
