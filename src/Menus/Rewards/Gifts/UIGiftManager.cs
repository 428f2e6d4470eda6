using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Rewards;

/// <summary>The player's places for gifts, in the lowest row of a page.</summary>
public sealed class UIGiftManager : UIScript
{
    private readonly UITooltipSpot freePlace;

    private UIGiftManager(UITooltipSpot freePlace) => this.freePlace = freePlace;

    public IReadOnlyList<UIGiftOpener> GiftOpeners { get; private init; } = [];

    /// <summary>The places that were filled last.</summary>
    public IReadOnlyList<int> NewSlots { get; private set; } = [];

    public static UIGiftManager Build(PageMaker make, RectTransform page)
    {
        var row = new SceneObject("Gifts", page);
        row.Rect.Anchor(0, 0).SizeDelta = default;
        var freePlace = row.Add(new UITooltipSpot { Content = TooltipContents.Key("lbl_gift_place", "lbl_gift_place_text") });
        UIGiftManager manager = null!;
        var openers = Enumerable.Range(0, ProfileData.GiftSlotCount).Select(slot => UIGiftOpener.Build(make, row.Rect, slot, () => manager)).ToArray();
        return manager = row.Add(new UIGiftManager(freePlace) { GiftOpeners = openers });
    }

    /// <summary>Whoever opens this page is told of a gift that he could start or open.</summary>
    public void AddHints(string page)
    {
        Add(TooltipCondition.AllGiftsAreNotOpened, GiftOpenState.NotStarted, () => !HasGift(GiftOpenState.InProgress));
        Add(TooltipCondition.AnyGiftIsReady, GiftOpenState.Ready, static () => true);

        void Add(TooltipCondition condition, GiftOpenState state, Func<bool> isFree) => new SceneObject($"{condition}", Transform).Add(new ConditionTooltipListener
        {
            Condition = condition,
            Screen = page,
            CheckCondition = () => isFree() && HasGift(state),
            GetTooltipRoot = () => Find(state)?.Object.Rect,
        });
    }

    /// <summary>The first place with such a gift.</summary>
    internal UIGiftOpener? Find(GiftOpenState state) => GiftOpeners.FirstOrDefault(place => place.HasGift && place.GetOpenState() == state);

    internal bool HasGift(GiftOpenState state) => Find(state) is not null;

    public void Refresh()
    {
        foreach (var opener in GiftOpeners) opener.Refresh();
    }

    /// <summary>Gifts that were won meanwhile take the free ones. A page calls it when it opens.</summary>
    public void FillSlotsFromNewGifts() => NewSlots = ProfileManager.PlaceNewGifts();

    protected override void OnEnabled()
    {
        ProfileManager.ChestsAndGiftsChanged += Refresh;
        foreach (var opener in GiftOpeners) opener.ClickedEmpty += ExplainFreePlace;
        Refresh();
    }

    protected override void OnDisabled()
    {
        ProfileManager.ChestsAndGiftsChanged -= Refresh;
        foreach (var opener in GiftOpeners) opener.ClickedEmpty -= ExplainFreePlace;
    }

    private void ExplainFreePlace(RectTransform place) => UITooltipManager.I.ShowTooltip(freePlace.Id, place);
}
