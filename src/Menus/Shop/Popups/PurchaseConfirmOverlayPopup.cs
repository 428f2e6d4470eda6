using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Shop;

/// <summary>
/// Popup that describes a lot and asks the player to confirm the purchase. Takes the <see cref="ShopLot"/> as its argument.
/// </summary>
public sealed class PurchaseConfirmOverlayPopup : StandardOverlayPopup
{
    private const float Width = 1060, Height = 470, PictureWidth = 440;

    /// <summary>Left edge of the details next to the preview, in canvas units.</summary>
    private const float Left = 484;

    /// <summary>Width of the details next to the preview, in canvas units. The 80 is the horizontal padding of the card.</summary>
    private const float Room = Width - 80 - Left;

    private const float AboutTop = 62, AboutHeight = 150, ClockTop = 318, ButtonTop = 370, ButtonHeight = 96, TickSize = 76;

    /// <summary>Time that the currency counter and the progress bar take to change after a purchase, in seconds.</summary>
    private const float CountSeconds = 0.6f;

    /// <summary>Delay before the popup closes after a purchase, in seconds.</summary>
    private const float AfterBuySeconds = 0.9f;

    /// <summary>
    /// Time after opening during which the buy button is ignored, in seconds. Otherwise, a double click on a lot would buy it without
    /// asking.
    /// </summary>
    private const float ClickGuardSeconds = 0.5f;

    private readonly Parts parts;
    private ShopLot lot = null!;
    private TimedStall? stall;

    /// <summary>Rarity of the item, from 0 to 3.</summary>
    private int rank;

    /// <summary>Time until which the buy button is ignored, in seconds of real time.</summary>
    private double safeUntil;

    private PurchaseConfirmOverlayPopup(Parts parts) : base(parts.Frame)
    {
        this.parts = parts;
        parts.Frame.Closed = Close;
        foreach (var (button, _) in parts.Buy.Values) On(button, Buy);
    }

    internal static PurchaseConfirmOverlayPopup Build(PageMaker make, Transform? parent)
    {
        PurchaseConfirmOverlayPopup? popup = null;
        var (frame, place, preview) = LotPreview.BuildCard(
            make, parent, "PurchaseConfirm", "lbl_buy", new(Width, Height), PictureWidth, () => popup?.rank ?? 0);

        var line = new SceneObject("Rarity", place).Rect.Place(Left, 0, Room, 48);
        line.Object.Add(new HorizontalLayout { Spacing = 16, Alignment = new(0, 0.5f) });
        SceneObject[] dots = [.. Enumerable.Range(0, Rarity.Colors.Count).Select(rarity => make.Paper.Dots(line, rarity).Object)];
        var rarity = make.Paper.Text(line, "");
        rarity.Wraps = false;

        var about = make.Paper.Text(place, "", color: make.World.Tone(7), heavy: false);
        about.Style = about.Style with { VerticalAlign = VerticalAlign.Top };

        var bar = make.Paper.Bar(place);
        ((RectTransform)bar.Transform.Parent!).Place(Left, 226, Room, 44);

        var time = make.Paper.Tagged(place, Icon.Clock, "", color: make.World.Tone(6));
        var clock = time.Rect.Parent!.Object.Rect;
        clock.Pivot = new(0, 0.5f);
        clock.Anchor(0, 1);

        var buy = new[] { ResourceType.Coins, ResourceType.Gems, ResourceType.Dust }.ToDictionary(static resource => resource, AddButton);
        var done = make.Paper.Paint(
            place, "Done", static (p, s) => CardParts.Tick(p, Shape.P(s.X / 2, s.Y / 2), s.X / 2), "done", overhang: 0);

        return popup = frame.Object.Add(new PurchaseConfirmOverlayPopup(new(
            Frame: frame,
            ContentLayout: place.Object.Get<LayoutElement>()!,
            Preview: preview,
            Dots: dots,
            Rarity: rarity,
            About: about,
            Bar: bar,
            Time: time,
            Clock: clock,
            Buy: buy,
            Done: done.Rect)));

        (Button, Label) AddButton(ResourceType resource)
        {
            var button = make.Button(place, "lbl_buy", gold: true, size: 40);
            return (button, make.Paper.AddPrice(button, GamePictures.IconOf(resource)!.Value, 0));
        }
    }

    public override void Setup(object[] args)
    {
        Leave();
        lot = (ShopLot)args[0];
        var item = lot.Contents[0];
        var prize = LotFace.PrizeOf(lot);
        rank = prize.Rank;
        LocalizationItem.Set(parts.Frame.Title, prize.Amount > 1 ? $"[{lot.DisplayName}] {prize.Label}" : lot.DisplayName);
        parts.Preview.Show(item, prize);

        for (int i = 0; i < parts.Dots.Count; i++) parts.Dots[i].SetActive(i == rank);
        parts.Rarity.Text = Localization.Get(lot.AdditionalText == "" ? $"lbl_{(RarityType)rank}" : lot.AdditionalText);
        RarityColorizer.Colorize(parts.Rarity, new(RarityColorKind.Texts, (RarityType)rank));
        parts.About.Text = item is CustomizeRewardData thing ? thing.Data.GetDescription() : item.Description;

        bool isCurrency = item is ResourceRewardData { Item: <= ResourceType.Dust };
        parts.Rarity.Transform.Parent!.Object.SetActive(!isCurrency);
        parts.About.Rect.Place(Left, isCurrency ? 0 : AboutTop, Room, AboutHeight);
        Place(Height - (parts.About.Text == "" ? AboutHeight : 0));
        ShowProgress(lot.Progress?.Owned ?? 0);

        stall = ShopState.Stalls.OfType<TimedStall>()
            .FirstOrDefault(stall => stall.GetLots().Any(other => other.Id == lot.Id && other.Currency == lot.Currency));
        parts.Clock.Object.SetActive(stall is not null);
        if (stall is not null)
        {
            ShowTime(stall.TimeLeft);
            stall.TimerTick += ShowTime;
            stall.SectionReset += Close;
        }

        SetBought(false);
        parts.Buy[lot.Payment!.Value].Price.Text = NumberFormatHelper.Format(lot.Cost);
    }

    public override void Show()
    {
        base.Show();
        safeUntil = Time.UnscaledNow + ClickGuardSeconds;
        ExtraLayerUI.I.ShowPurse(lot.Payment!.Value);
    }

    public override void Hide(bool notify)
    {
        StopAllRoutines();
        ExtraLayerUI.I.HidePurse(lot.Payment!.Value);
        Leave();
        base.Hide(notify);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Leave();
    }

    /// <summary>
    /// Sets the height of the contents, in canvas units, and arranges them. Items without a description need less height.
    /// </summary>
    private void Place(float height)
    {
        parts.ContentLayout.PreferredHeight = height;
        parts.Preview.Object.Rect.Place(0, 0, PictureWidth, height);
        float buttonTop = ButtonTop - Height + height;
        parts.Clock.AnchoredPosition = new(Left, Height - height - ClockTop);
        foreach (var (button, _) in parts.Buy.Values) button.Rect.Place(Left, buttonTop, Room, ButtonHeight);
        parts.Done.Place(Left + (Room - TickSize) / 2, buttonTop + (ButtonHeight - TickSize) / 2, TickSize, TickSize);
    }

    private void Leave()
    {
        if (stall is null) return;
        stall.TimerTick -= ShowTime;
        stall.SectionReset -= Close;
        stall = null;
    }

    private void ShowTime(TimeSpan left) => parts.Time.Text = Localization.Get("lbl_timeleft").Replace("{0}", UITimerCounter.Describe(left));

    private void ShowProgress(int owned)
    {
        parts.Bar.Transform.Parent!.Object.SetActive(lot.Progress is not null);
        if (lot.Progress is not { } progress) return;
        parts.Bar.Strip = Rarity.Colors[rank];
        parts.Bar.Part = CardParts.Share(owned, progress.Needed);
        parts.Bar.Text = $"{NumberFormatHelper.Format(owned)} / {NumberFormatHelper.Format(progress.Needed)}";
    }

    private void SetBought(bool bought)
    {
        foreach (var (resource, (button, _)) in parts.Buy) button.Object.SetActive(!bought && resource == lot.Payment);
        parts.Done.Object.SetActive(bought);
    }

    private void Buy()
    {
        if (Time.UnscaledNow < safeUntil) return;
        var wanted = lot;
        if (lot.Purchase() is { } given)
        {
            SoundManager.PlaySound("BuyItem");
            SetBought(true);
            StartRoutine(ShowPurchase(given));
            return;
        }
        Close();
        if (wanted.IsActive)
            NotEnoughResPopup.Show(wanted.Payment!.Value, wanted.Missing, () => OverlayPopupController.I.ShowPopup(Type, wanted));
    }

    /// <summary>Plays the purchase animation and then closes the popup. The item has already been added to the profile.</summary>
    private IEnumerator ShowPurchase(IReadOnlyList<GrantedReward> given)
    {
        int cost = lot.Cost;
        int left = ProfileManager.GetResource(lot.Payment!.Value);
        if (ExtraLayerUI.I.FindShown(lot.Payment.Value) is { } purse)
            StartRoutine(purse.AnimateValue(left + cost, left, CountSeconds));
        if (lot.Progress is { } progress && given[0].Resource is { } cards)
        {
            SoundManager.PlaySound("ResIncrease");
            this.Tween(0, 1, CountSeconds, way => ShowProgress(progress.Owned + (int)(cards.Count * way)), Ease.Linear);
        }

        yield return Wait.Seconds(AfterBuySeconds);
        Close();
        if (given is [{ Resource: { } resource }] && !UiController.IsPageOpen(NotEnoughResPopup.PageName))
            CurrencyManager.I.PlayAddAnimation(resource.Item, parts.Preview.Object.Rect.Position, resource.Count);
    }

    private sealed record Parts(
        PopupFrame Frame, LayoutElement ContentLayout, LotPreview Preview, IReadOnlyList<SceneObject> Dots, Label Rarity, Label About,
        PaperBar Bar, Label Time, RectTransform Clock, IReadOnlyDictionary<ResourceType, (Button Button, Label Price)> Buy, RectTransform Done);
}
