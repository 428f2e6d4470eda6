using System.Collections;
using System.Numerics;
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
/// Popup that describes a shop item and asks the player to confirm the purchase. Takes the <see cref="ShopLot"/> as its argument.
/// </summary>
public sealed class PurchaseConfirmOverlayPopup : StandardOverlayPopup
{
    private const float Width = 1060, Height = 470, PreviewWidth = 440;

    /// <summary>Left edge of the details beside the preview, in canvas units from the left edge of the card's contents.</summary>
    private const float DetailsLeft = 484;

    /// <summary>Width of the details next to the preview, in canvas units. The 80 is the horizontal padding of the card.</summary>
    private const float DetailsWidth = Width - 80 - DetailsLeft;

    private const float DescriptionTop = 62, DescriptionHeight = 150, ClockTop = 318, ButtonTop = 370, ButtonHeight = 96, TickSize = 76;

    /// <summary>How long the currency counter and the progress bar take to change after a purchase, in seconds.</summary>
    private const float CountSeconds = 0.6f;

    /// <summary>Delay before the popup closes after a purchase, in seconds.</summary>
    private const float CloseDelay = 0.9f;

    private readonly Parts parts;
    private ShopLot lot = null!;
    private TimedStall? stall;
    private Tween? progressTween;

    /// <summary>Rarity of the item, from 0 to 3.</summary>
    private int rank;

    private PurchaseConfirmOverlayPopup(Parts parts) : base(parts.Frame)
    {
        this.parts = parts;
        parts.Frame.Closed = Close;
        foreach (var (button, _) in parts.Buy.Values) OnClick(button, Buy);
    }

    public override bool IsFinished => parts.Done.Object.ActiveSelf;

    /// <summary>Centre of the item's picture, in canvas world space.</summary>
    public Vector3 PicturePosition => parts.Preview.Object.Rect.ToWorld(new(parts.Preview.Object.Rect.Rect.Center, 0));

    internal static PurchaseConfirmOverlayPopup Build(PageMaker make, Transform? parent)
    {
        PurchaseConfirmOverlayPopup? popup = null;
        var (frame, content, preview) = LotPreview.BuildCard(
            make, parent, "PurchaseConfirm", "lbl_buy", new(Width, Height), PreviewWidth, () => popup?.rank ?? 0);

        var rarityRow = new SceneObject("Rarity", content).Rect.Place(DetailsLeft, 0, DetailsWidth, 48);
        rarityRow.Object.Add(new HorizontalLayout { Spacing = 16, Alignment = new(0, 0.5f) });
        SceneObject[] dots = [.. Enumerable.Range(0, Rarity.Colors.Count).Select(rarity => make.Paper.Dots(rarityRow, rarity).Object)];
        var rarity = make.Paper.Text(rarityRow, "");
        rarity.Wraps = false;

        var description = make.Paper.Text(content, "", color: make.World.Tone(7), heavy: false);
        description.Style = description.Style with { VerticalAlign = VerticalAlign.Top };

        var bar = make.Paper.Bar(content);
        ((RectTransform)bar.Transform.Parent!).Place(DetailsLeft, 226, DetailsWidth, 44);

        var time = make.Paper.IconLabel(content, Icon.Clock, "", color: make.World.Tone(6));
        var clock = time.Rect.Parent!.Object.Rect;
        clock.Pivot = new(0, 0.5f);
        clock.Anchor(0, 1);

        var buy = new[] { ResourceType.Coins, ResourceType.Gems, ResourceType.Dust }.ToDictionary(static resource => resource, AddButton);
        var done = make.Paper.Paint(
            content, "Done", static (p, s) => CardParts.Tick(p, Shape.P(s.X / 2, s.Y / 2), s.X / 2), "done", overhang: 0);

        return popup = frame.Object.Add(new PurchaseConfirmOverlayPopup(new(
            Frame: frame,
            ContentLayout: content.Object.Get<LayoutElement>()!,
            Preview: preview,
            Dots: dots,
            Rarity: rarity,
            Description: description,
            Bar: bar,
            Time: time,
            Clock: clock,
            Buy: buy,
            Done: done.Rect)));

        (Button, Label) AddButton(ResourceType resource)
        {
            var button = make.Button(content, "lbl_buy", gold: true, size: 40);
            return (button, make.Paper.AddPrice(button, GamePictures.IconOf(resource)!.Value, 0));
        }
    }

    public override void Setup(object[] args)
    {
        UnsubscribeFromStall();
        lot = (ShopLot)args[0];
        var item = lot.Contents[0];
        var prize = LotFace.GetPrize(lot);
        rank = prize.Rank;
        LocalizationItem.Set(parts.Frame.Title, prize.Amount > 1 ? $"[{lot.DisplayName}] {prize.Label}" : lot.DisplayName);
        parts.Preview.Show(item, prize);

        for (int i = 0; i < parts.Dots.Count; i++) parts.Dots[i].SetActive(i == rank);
        parts.Rarity.Text = Localization.Get(lot.AdditionalText == "" ? $"lbl_{(RarityType)rank}" : lot.AdditionalText);
        RarityColorizer.Colorize(parts.Rarity, new(RarityColorKind.Texts, (RarityType)rank));
        parts.Description.Text = item is CustomizeRewardData skin ? skin.Data.GetDescription() : item.Description;

        bool isCurrency = item is ResourceRewardData { Item: <= ResourceType.Dust };
        parts.Rarity.Transform.Parent!.Object.SetActive(!isCurrency);
        parts.Description.Rect.Place(DetailsLeft, isCurrency ? 0 : DescriptionTop, DetailsWidth, DescriptionHeight);
        SetHeight(Height - (parts.Description.Text == "" ? DescriptionHeight : 0));
        ShowProgress(lot.Progress?.Owned ?? 0);

        stall = ShopState.Stalls.OfType<TimedStall>().FirstOrDefault(stall => stall.GetLots().Any(lot.IsSameItem));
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
        ExtraLayerUI.I.ShowTopBarCounter(lot.Payment!.Value);
    }

    public override void Hide(bool notify)
    {
        StopAllRoutines();
        progressTween?.Stop();
        ExtraLayerUI.I.HideTopBarCounter(lot.Payment!.Value);
        UnsubscribeFromStall();
        base.Hide(notify);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        UnsubscribeFromStall();
    }

    /// <summary>
    /// Sets the height of the contents, in canvas units, and arranges them. Items without a description need less height.
    /// </summary>
    private void SetHeight(float height)
    {
        parts.ContentLayout.PreferredHeight = height;
        parts.Preview.Object.Rect.Place(0, 0, PreviewWidth, height);
        float buttonTop = ButtonTop - Height + height;
        parts.Clock.AnchoredPosition = new(DetailsLeft, Height - height - ClockTop);
        foreach (var (button, _) in parts.Buy.Values) button.Rect.Place(DetailsLeft, buttonTop, DetailsWidth, ButtonHeight);
        parts.Done.Place(DetailsLeft + (DetailsWidth - TickSize) / 2, buttonTop + (ButtonHeight - TickSize) / 2, TickSize, TickSize);
    }

    private void UnsubscribeFromStall()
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
        parts.Bar.StripColor = Rarity.Colors[rank];
        parts.Bar.Fraction = CardParts.GetFraction(owned, progress.Needed);
        parts.Bar.Text = $"{NumberFormatHelper.Format(owned)} / {NumberFormatHelper.Format(progress.Needed)}";
    }

    private void SetBought(bool bought)
    {
        foreach (var (resource, (button, _)) in parts.Buy) button.Object.SetActive(!bought && resource == lot.Payment);
        parts.Done.Object.SetActive(bought);
    }

    private void Buy()
    {
        if (parts.Frame.HasJustOpened) return;
        var requestedLot = lot;
        if (lot.Purchase() is { } given)
        {
            SoundManager.PlaySound("BuyItem");
            SetBought(true);
            StartRoutine(ShowPurchase(given));
            return;
        }

        var payment = requestedLot.Payment!.Value;
        if (requestedLot.IsActive && UiController.IsPageOpen(NotEnoughResPopup.PageName))
        {
            // Stay open, because the hint points at this popup's counter. Other counters are blurred or missing.
            CurrencyManager.I.ShowNotEnough(payment);
            return;
        }

        Close();
        if (!requestedLot.IsActive) return;

        // Coins cost gems and gems cost coins, so offering one for the other would send the player round in circles.
        bool sellsCurrency = requestedLot.LotContent is nameof(ResourceType.Coins) or nameof(ResourceType.Gems);
        if (sellsCurrency) CurrencyManager.I.ShowNotEnough(payment);
        else NotEnoughResPopup.Show(payment, requestedLot.Missing, () => OverlayPopupController.I.ShowPopup(Type, requestedLot));
    }

    /// <summary>Plays the purchase animation and then closes the popup. The item has already been added to the profile.</summary>
    private IEnumerator ShowPurchase(IReadOnlyList<GrantedReward> given)
    {
        int cost = lot.Cost;
        int left = ProfileManager.GetResource(lot.Payment!.Value);
        if (ExtraLayerUI.I.FindShown(lot.Payment.Value) is { } counter)
            StartRoutine(counter.AnimateValue(left + cost, left, CountSeconds));
        if (lot.Progress is { } progress && given[0].Resource is { } cards)
        {
            SoundManager.PlaySound("ResIncrease");
            progressTween = this.Tween(0, 1, CountSeconds, fraction => ShowProgress(progress.Owned + (int)(cards.Count * fraction)), Ease.Linear);
        }

        yield return Wait.Seconds(CloseDelay);
        Close();
        if (given is [{ Resource: { } resource }] && !UiController.IsPageOpen(NotEnoughResPopup.PageName))
            CurrencyManager.I.PlayAddAnimation(resource.Item, ShopScreen.FindCard(lot)?.VisibleCenter ?? PicturePosition, resource.Count);
    }

    private sealed record Parts(
        PopupFrame Frame, LayoutElement ContentLayout, LotPreview Preview, IReadOnlyList<SceneObject> Dots, Label Rarity, Label Description,
        PaperBar Bar, Label Time, RectTransform Clock, IReadOnlyDictionary<ResourceType, (Button Button, Label Price)> Buy, RectTransform Done);
}
