using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Shop;
using Kelthorn.Ui;
using Morvek.Common;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Rewards;

/// <summary>
/// A row of the chest list. Shows a chest type, how many of these chests the player has, and the rewards for buying more. The expanded row
/// also shows all items that the chest can contain.
/// </summary>
internal sealed class ChestBaseUIPanel : UIScript
{
    public const float CollapsedHeight = 194;

    /// <summary>How far the selected row extends to the left of the others, in canvas units.</summary>
    public const float SelectedOffset = 24;

    private const float ExpandSeconds = 0.2f;
    private const float CollapseSeconds = 0.15f;

    /// <summary>Delay between opening a chest and refreshing its row, in seconds. By then, the opening popup covers the row.</summary>
    private const float RefreshDelay = 1;

    /// <summary>Duration of the animations of the chest count and the milestone bar after a purchase, in seconds.</summary>
    private const float FeedbackSeconds = 1;

    /// <summary>Delay from when the first bought chest starts flying until the chest count begins to rise, in seconds.</summary>
    private const float CountDelay = 0.8f;

    private const float PictureInset = 14, PictureWidth = 176;
    private const float TextLeft = 220, NameSize = 40, NameWidth = 400;

    /// <summary>Scale to which the row's chest image briefly shrinks when a bought chest lands on it.</summary>
    private const float PressScale = 0.9f;
    private const float PressSeconds = 0.15f;

    /// <summary>Horizontal inset of the item list below an expanded row, in canvas units.</summary>
    private const float ShelfInset = 20;

    /// <summary>Distance between an expanded row's card and the item list below it, in canvas units.</summary>
    private const float ShelfGap = 8;

    /// <summary>
    /// Height of the coloured strip below the selected row's card, in canvas units. Taller than on other cards, so that the card looks
    /// raised.
    /// </summary>
    private const float SelectedStripHeight = 12;

    /// <summary>Number of flying chests in the purchase animation if the player has bought two or more.</summary>
    private const int FlyingChestCount = 5;

    private readonly Parts parts;
    private readonly ChestUIScrollView list;
    private ChestItemsUIPanel? items;
    private Tween? heightTween, countTween;
    private Routine? feedbackRoutine;

    private ChestBaseUIPanel(ChestUIScrollView list, ChestSettings chest, Parts parts)
    {
        (this.list, Chest, this.parts) = (list, chest, parts);
        parts.Card.Clicked += OnClick;
        parts.Info.Clicked += () => ChestInfoPopup.Open(chest);
        parts.Card.SetNeighbour(-Vector2.UnitX, parts.Info);
        parts.Info.SetNeighbour(Vector2.UnitX, parts.Card);
        parts.Buttons.Init(this);
    }

    public ChestSettings Chest { get; }

    public bool IsSelected => list.IsSelected(this);

    public bool IsExpanded { get; private set; }

    /// <summary>Current height of the row, in canvas units. Changes while the row expands or collapses.</summary>
    public float Height { get; private set; } = CollapsedHeight;

    /// <summary>Height of the row after it has finished expanding or collapsing, in canvas units.</summary>
    public float FinalHeight => IsExpanded ? list.GetExpandedHeight() : CollapsedHeight;

    public Button OpenBigButton => parts.Buttons.OpenButton;

    /// <summary>The button that receives the keyboard or gamepad focus first.</summary>
    public Button FirstButton => parts.Buttons.FirstButton;

    public static ChestBaseUIPanel Build(PageMaker make, RectTransform parent, ChestUIScrollView list, ChestSettings chest)
    {
        ChestBaseUIPanel? row = null;
        int rarity = GamePictures.RarityOf(chest.Type);
        var place = new SceneObject($"{chest.Type}", parent).Rect;

        // Created before the card, so that the shelf slides out from behind it. The shelf extends to the edge of the window.
        var shelf = new SceneObject("Shelf", place).Rect.Stretch(ShelfInset, 0, -Style.SideMargin, CollapsedHeight / 2);
        shelf.Object.Add<Mask>();
        var background = make.Paper.Paint(
            shelf, "Ground", static (p, s) => p.Cut(p.World.Tone(7.4f), p.World.Tone(6), P(-1, 0), 3, Box(3, 0, s.X, s.Y)), "chest shelf");
        background.Rect.Stretch();
        background.MaxCachedArea = 0;
        var itemArea = new SceneObject("Things", shelf).Rect;
        itemArea.AnchorMin = new(0, 1);
        itemArea.AnchorMax = new(1, 1);
        itemArea.Pivot = new(0.5f, 1);

        var button = new Button();
        var card = make.Paper.Paint(
            place, "Card", () => (rarity, row!.IsSelected, IsHovered: button.State == ControlState.Hover), static (p, s, now) =>
            {
                float strip = now.IsSelected ? SelectedStripHeight : Style.StripHeight;
                CardParts.Card(p, Box(0, 0, s.X, s.Y, Style.CornerRadius), Rarity.Colors[now.rarity], strip, now.IsHovered ? p.World.Tone(0) : null);
            }, "chest row", overhang: 30);
        card.IsPointerTarget = true;
        (card.Rect.AnchorMin, card.Rect.AnchorMax) = (new(0, 1), new(1, 1));
        card.Object.Add(button);

        var picture = make.Paper.Paint(card.Rect, "Chest", () => (rarity, IsAwake: ChestProfile.GetChestValue(chest.Type) > 0), static (p, s, now) =>
        {
            Halo.Draw(p, Box(0, 0, s.X, s.Y, 14), P(88, 90), 54, now.rarity);
            Look.Chest.Draw(p, P(88, 136), 62, now.rarity, isAwake: now.IsAwake);
        }, "chest window", overhang: 0);
        picture.Rect.Place(PictureInset, PictureInset, PictureWidth, CollapsedHeight - 2 * PictureInset);
        var amount = make.Paper.Badge(picture.Rect, "0");
        amount.Object.Rect.AnchoredPosition = new(-20, -20);

        var line = new SceneObject("Name", card.Rect).Rect;
        line.Object.Add(new HorizontalLayout { Spacing = 6, Alignment = new(0, 0.5f) });
        make.Text(line, chest.NameLabel, NameSize).Object.Add(new LayoutElement { CanShrink = true });
        var info = BuildInfoButton(make, line);
        var dots = make.Paper.Dots(card.Rect, rarity);
        dots.Rect.Place(TextLeft + 4, 122, dots.Rect.SizeDelta.X, dots.Rect.SizeDelta.Y);

        var progress = MilestoneUIProgressBar.BuildLabel(make, card.Rect);
        progress.Rect.Place(TextLeft + MilestoneUIProgressBar.Width - 112, 32, 120, 34);
        var bar = MilestoneUIProgressBar.Build(make, card.Rect, progress);
        bar.Object.Rect.Place(TextLeft, 97, MilestoneUIProgressBar.Width, MilestoneUIProgressBar.Height);

        var buttons = ChestBuyButtonsUIPanel.Build(make, card.Rect);
        buttons.Object.Rect.Pivot = new(1, 0.5f);
        buttons.Object.Rect.Anchor(1, 0.5f).AnchoredPosition = new(-24, 0);

        return row = place.Object.Add(new ChestBaseUIPanel(list, chest, new(
            Make: make,
            CardRect: card.Rect,
            Card: button,
            Picture: picture,
            Amount: amount,
            Name: line,
            Info: info,
            Dots: dots.Object,
            Bar: bar,
            Buttons: buttons,
            Shelf: shelf,
            ItemArea: itemArea)));
    }

    /// <summary>Updates the row to match the player's current chests. Ends the purchase animation if it is running.</summary>
    public void Refresh()
    {
        EndFeedback();
        bool isSold = ShopState.IsChestSoldInSection(Chest.Type);
        bool hasBar = isSold && Chest.Milestones.IsEnabled;
        parts.Bar.SetVisible(hasBar);
        parts.Dots.SetActive(!hasBar);
        parts.Name.Place(TextLeft, hasBar ? 12 : 40, hasBar ? NameWidth - 60 : NameWidth + 40, 64);
        SetAmountLabels(ChestProfile.GetChestValue(Chest.Type));
        parts.Buttons.Refresh();
        PlaceCard();
    }

    /// <summary>Updates the row after it has been selected or deselected.</summary>
    public void SetHighlighted()
    {
        parts.Buttons.Refresh();
        PlaceCard();
    }

    /// <summary>
    /// Fills the list below the row with the items that the chest can contain. The first call takes longer than a frame, so make it while a
    /// transition covers the page.
    /// </summary>
    public void PrepareItems()
    {
        ResizeItemArea();
        items ??= Templates.Build(() => ChestItemsUIPanel.Build(parts.Make, parts.ItemArea, list.TryOn));
        items.Show(Chest);
    }

    public void Expand()
    {
        if (IsExpanded) return;
        IsExpanded = true;
        parts.Shelf.Object.SetActive(true);
        PrepareItems();
        AnimateHeight(FinalHeight, ExpandSeconds);
        list.ScrollToPanel(this, ExpandSeconds);
    }

    public void CollapseAnimated()
    {
        IsExpanded = false;
        AnimateHeight(CollapsedHeight, CollapseSeconds, () => parts.Shelf.Object.SetActive(false));
    }

    public void CollapseNow()
    {
        heightTween?.Stop();
        IsExpanded = false;
        Height = CollapsedHeight;
        parts.Shelf.Object.SetActive(false);
        list.RebuildLayout();
    }

    /// <summary>Adapts the expanded row to a new window size.</summary>
    public void FitToWindow()
    {
        if (!IsExpanded) return;
        heightTween?.Stop();
        Height = FinalHeight;
        ResizeItemArea();
    }

    /// <summary>
    /// Plays the purchase animation: chests fly into the row and the milestone bar moves. Then gives the player any milestone rewards.
    /// </summary>
    /// <param name="chestsAmount">Number of chests bought. The profile must already include them.</param>
    /// <param name="delay">Time before the animation starts, in seconds.</param>
    public void PurchaseFeedback(int chestsAmount, float delay)
    {
        EndFeedback();
        list.SelectPanel(this);
        Expand();
        if (Chest.HasMilestoneReward()) UIManager.SetRaycasterEnabled(false);
        int count = ChestProfile.GetChestValue(Chest.Type);

        SetAmountLabels(count - chestsAmount);
        feedbackRoutine = StartRoutine(ShowPurchase(count, chestsAmount, delay));
    }

    /// <summary>
    /// Gives the player any unclaimed milestone rewards. Some can be left over if the player left the page during the purchase animation.
    /// </summary>
    public void ClaimPendingRewards() => parts.Bar.TryClaimReward(RefreshItems);

    /// <summary>
    /// Schedules an update of the row and the list after a chest has been opened. By then, the opening popup covers them.
    /// </summary>
    public void ScheduleRefreshAfterOpen() => RunDelayed(RefreshDelay, RefreshAfterOpen);

    protected override void OnEnabled()
    {
        ProfileManager.ChestsAndGiftsChanged += Refresh;
        parts.Bar.Init(Chest);
        Refresh();
    }

    protected override void OnDisabled()
    {
        ProfileManager.ChestsAndGiftsChanged -= Refresh;
        EndFeedback();
    }

    /// <summary>Creates the info button: a small disc in a larger clickable area.</summary>
    private static Button BuildInfoButton(PageMaker make, RectTransform line)
    {
        var place = new SceneObject("Info", line);
        place.Rect.SizeDelta = new(60);
        place.Add<HitArea>();
        var button = place.Add<Button>();
        place.Add<ClickSound>();
        var disc = make.Paper.Paint(place.Rect, "Disc", () => button.State == ControlState.Rest, static (p, s, isResting) =>
        {
            var middle = P(s.X / 2, s.Y / 2);
            p.Fill(p.World.Tone(isResting ? 1.3f : 2), Disc(middle, s.X / 2));
            Icons.DrawFlat(p, Icon.Info, middle, 12, p.Ink);
        }, "info", overhang: 0);
        disc.Rect.SizeDelta = new(44);
        return button;
    }

    private void OnClick()
    {
        list.SelectPanel(this);
        if (IsExpanded) CollapseAnimated();
        else
        {
            SoundManager.PlaySound("ListUnroll");
            Expand();
        }
    }

    private void SetAmountLabels(int count) => parts.Amount.Text = $"×{NumberFormatHelper.Format(count)}";

    private void PlaceCard()
    {
        float shift = IsSelected ? SelectedOffset : 0;
        (parts.CardRect.OffsetMin, parts.CardRect.OffsetMax) = (new(-shift, -CollapsedHeight), default);
    }

    /// <summary>
    /// Sets the item list to its size in the fully expanded row. The items don't move while the row expands, but are gradually uncovered.
    /// </summary>
    private void ResizeItemArea()
    {
        const float coveredHeight = CollapsedHeight / 2 + ShelfGap;
        parts.ItemArea.OffsetMin = new(0, CollapsedHeight / 2 - list.GetExpandedHeight());
        parts.ItemArea.OffsetMax = new(-Style.SideMargin - ShelfInset, -coveredHeight);
    }

    private void AnimateHeight(float height, float seconds, Action? onEnd = null)
    {
        heightTween?.Stop();
        heightTween = this.Tween(Height, height, seconds, now =>
        {
            Height = now;
            list.RebuildLayout();
        }, onEnd: onEnd);
    }

    private void EndFeedback()
    {
        if (feedbackRoutine is null) return;
        StopAllRoutines();                                  // including steps that are still waiting for their delay
        feedbackRoutine = null;
        countTween?.Stop();
        parts.Bar.UpdateVisual();
        UIManager.SetRaycasterEnabled(true);
    }

    private IEnumerator ShowPurchase(int count, int chestsAmount, float delay)
    {
        yield return Wait.Seconds(delay);

        bool isOne = chestsAmount < 2;
        ChestsScreen.PlayPurchaseFeedback(Chest.Type, isOne ? 0.1f : 0.5f);
        for (int i = 0; i < (isOne ? 1 : FlyingChestCount); i++) RunDelayed(i * 0.1f, FlyChest);
        RunDelayed(CountDelay, () => countTween = this.Tween(
            count - chestsAmount + 1, count, FeedbackSeconds, now => SetAmountLabels((int)MathF.Round(now)), Ease.Linear));
        parts.Bar.UpdateVisualAnimated(FeedbackSeconds, () =>
        {
            EndFeedback();
            RefreshItems();
        });
        while (true) yield return null;                     // until EndFeedback stops this routine
    }

    /// <summary>Makes a chest fly from the centre of the screen into this row.</summary>
    private void FlyChest()
    {
        var chest = UIPooldObjects.I.GetChest();
        chest.Setup(Sprites.Get(Chest.Sprite), default);
        var from = UIPooldObjects.I.Transform.Position;
        UIPooldObjects.I.FlyImage(chest, from, parts.Picture.Rect, 0.7f, () =>
        {
            SoundManager.PlaySound("BuyChestPlaced");
            parts.Picture.Rect.LocalScale = new(PressScale);
            parts.Picture.Rect.ScaleTo(Vector3.One, PressSeconds);
        });
    }

    private void RefreshAfterOpen()
    {
        RefreshItems();
        list.UpdateChestList();
    }

    /// <summary>Updates the list of items below the row, because the player may have received one of them.</summary>
    private void RefreshItems() => items?.RefreshItems();

    private sealed record Parts(
        PageMaker Make, RectTransform CardRect, Button Card, Painting Picture, PaperBadge Amount, RectTransform Name, Button Info, SceneObject Dots,
        MilestoneUIProgressBar Bar, ChestBuyButtonsUIPanel Buttons, RectTransform Shelf, RectTransform ItemArea);
}
