using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Rewards;

/// <summary>The row of the player's gift slots at the bottom of a page.</summary>
public sealed class UIGiftManager : UIScript
{
    private readonly UITooltipSpot emptySlotTooltip;

    private UIGiftManager(UITooltipSpot emptySlotTooltip) => this.emptySlotTooltip = emptySlotTooltip;

    public IReadOnlyList<UIGiftOpener> GiftOpeners { get; private init; } = [];

    /// <summary>Indices of the slots filled by the most recent call to <see cref="FillSlotsFromNewGifts"/>.</summary>
    public IReadOnlyList<int> NewSlots { get; private set; } = [];

    public static UIGiftManager Build(PageMaker make, RectTransform page)
    {
        var row = new SceneObject("Gifts", page);
        row.Rect.Anchor(0, 0).SizeDelta = default;
        var emptySlotTooltip = row.Add(new UITooltipSpot { Content = TooltipContents.Key("lbl_gift_place", "lbl_gift_place_text") });
        UIGiftManager manager = null!;
        var openers = Enumerable.Range(0, ProfileData.GiftSlotCount).Select(slot => UIGiftOpener.Build(make, row.Rect, slot, () => manager)).ToArray();
        return manager = row.Add(new UIGiftManager(emptySlotTooltip) { GiftOpeners = openers });
    }

    /// <summary>Adds tooltips that remind the player to start or open a gift. They appear when the given page opens.</summary>
    public void AddHints(string page)
    {
        Add(TooltipCondition.AllGiftsAreNotOpened, GiftOpenState.NotStarted, () => !HasGift(GiftOpenState.InProgress));
        Add(TooltipCondition.AnyGiftIsReady, GiftOpenState.Ready, static () => true);

        void Add(TooltipCondition condition, GiftOpenState state, Func<bool> isFree) =>
            new SceneObject($"{condition}", Transform).Add(new ConditionTooltipListener
            {
                Condition = condition,
                Screen = page,
                CheckCondition = () => isFree() && HasGift(state),
                GetTooltipRoot = () => Find(state)?.Object.Rect,
            });
    }

    /// <summary>Returns the first slot whose gift is in the given state, or null if there is none.</summary>
    internal UIGiftOpener? Find(GiftOpenState state) => GiftOpeners.FirstOrDefault(place => place.HasGift && place.GetOpenState() == state);

    internal bool HasGift(GiftOpenState state) => Find(state) is not null;

    public void Refresh()
    {
        foreach (var opener in GiftOpeners) opener.Refresh();
    }

    /// <summary>Moves newly won gifts into the free slots. Call this whenever a page is about to show its gift slots.</summary>
    public void FillSlotsFromNewGifts() => NewSlots = ProfileManager.PlaceNewGifts();

    protected override void OnEnabled()
    {
        ProfileManager.ChestsAndGiftsChanged += Refresh;
        foreach (var opener in GiftOpeners) opener.ClickedEmpty += ExplainEmptySlot;
        Refresh();
    }

    protected override void OnDisabled()
    {
        ProfileManager.ChestsAndGiftsChanged -= Refresh;
        foreach (var opener in GiftOpeners) opener.ClickedEmpty -= ExplainEmptySlot;
    }

    private void ExplainEmptySlot(RectTransform place) => UITooltipManager.I.ShowTooltip(emptySlotTooltip.Id, place);
}
