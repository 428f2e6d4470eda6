using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Customization;

/// <summary>
/// Where the player chooses the arrows for his battles: the open quiver, and beside it all that are not in it. He carries them there, or presses them. A carried arrow
/// stays where it was until it has a new place.
/// </summary>
public sealed class QuiverScreen : UiScreen, IDropTarget
{
    public const string PageName = "QuiverScreen";

    private const string Placed = "ArrowPlaced", NotPlaced = "ArrowPlacingFailed";

    private readonly QuiverSlotsPanel slots;
    private readonly ArrowsQuiverWindow arrows;
    private readonly ArrowDragIcon icon;
    private PointerEvent? carrier;

    private QuiverScreen(QuiverSlotsPanel slots, ArrowsQuiverWindow arrows, ArrowDragIcon icon)
    {
        (this.slots, this.arrows, this.icon) = (slots, arrows, icon);
        slots.SlotClicked += OnSlotClicked;
        arrows.CardClicked += OnCardClicked;
        slots.Dragging = arrows.Dragging = new(BeginDrag, Drag, EndDrag);
    }

    /// <summary>For the tutorial: an arrow is carried; it was let go.</summary>
    public static event Action? DragStarted;

    /// <inheritdoc cref="DragStarted"/>
    public static event Action? DragEnded;

    public override string ScreenName => PageName;

    /// <summary>None while nothing is carried.</summary>
    private ArrowheadType Carried => carrier is null ? ArrowheadType.None : icon.Arrow;

    public static void Build(UiController pages)
    {
        var make = new PageMaker(PaperWorld.Swamp);
        var page = PageMaker.Screen(pages, PageName);
        page.Object.Add<HitArea>();
        var slots = QuiverSlotsPanel.Build(make, page);
        var arrows = ArrowsQuiverWindow.Build(make, page);
        make.TopBar(page, "lbl_Quiver", CloseScreen);
        page.Object.Add(new QuiverScreen(slots, arrows, ArrowDragIcon.Build(make, page)));
    }

    public override void OnOpen()
    {
        if (!TopMainUI.Exists || !TopMainUI.I.IsRunning) UiController.ActivatePage(TopMainUI.PageName);
        UIBackground.I.SetBackground(BackgroundKind.Garage);
        base.OnOpen();
        slots.Refresh();
        Show(animated: false);
        EventSystem.Current.FirstSelected = arrows.First?.Object;
    }

    public void OnDrop(PointerEvent pointer)
    {
        if (pointer != carrier) return;
        var arrow = Carried;
        bool wasInside = slots.Contains(arrow);
        var place = slots.Find(pointer.Position, arrow);
        carrier = null;
        if (place is not null) slots.Put(arrow, place);
        else if (wasInside && !slots.IsOver(pointer.Position)) slots.TakeOut(arrow);
        icon.Hide(atOnce: place is not null);
        SoundManager.PlaySound(place is not null || (!slots.Contains(arrow) && wasInside) ? Placed : NotPlaced);
        Show();
        DragEnded.Raise();
    }

    /// <summary>For the tutorial: only this arrow can be touched.</summary>
    public void RestrictToArrow(ArrowheadType arrow)
    {
        arrows.Restrict(arrow);
        slots.SetBlocked(true);
    }

    public void RemoveArrowRestriction()
    {
        arrows.Restrict(null);
        slots.SetBlocked(false);
    }

    /// <summary>For the tutorial, which points there.</summary>
    public RectTransform? GetArrowCardRect(ArrowheadType arrow) => arrows.GetCardRect(arrow);

    /// <inheritdoc cref="GetArrowCardRect"/>
    public RectTransform GetFirstSlotRect() => slots.Slots[0].Object.Rect;

    /// <summary>Whoever leaves with an arrow in his hand hasn't moved it.</summary>
    protected override void OnDisabled()
    {
        carrier = null;
        icon.Hide(atOnce: true);
    }

    private static void CloseScreen() => UITransitionEffect.I.PlayTransition(UiController.BackScreen);

    private void BeginDrag(ArrowheadType arrow, PointerEvent pointer)
    {
        if (carrier is not null) return;
        carrier = pointer;
        icon.Show(arrow, pointer.Position);
        Show();
        DragStarted.Raise();
    }

    private void Drag(PointerEvent pointer)
    {
        if (pointer != carrier) return;
        var place = slots.Find(pointer.Position, Carried);
        icon.MoveTo(pointer.Position, isOverPlace: place is not null);
        slots.Select(place);
    }

    /// <summary>Nobody has let it go anywhere: the window has lost its player, for example.</summary>
    private void EndDrag(PointerEvent pointer)
    {
        if (pointer != carrier) return;
        carrier = null;
        icon.Hide(atOnce: false);
        Show();
        DragEnded.Raise();
    }

    private void OnCardClicked(ArrowheadType arrow)
    {
        if (carrier is not null) return;
        bool hasKeys = EventSystem.Current.ShowsFocus;
        int place = arrows.IndexOf(arrow);
        bool isPlaced = slots.TryPlace(arrow);
        SoundManager.PlaySound(isPlaced ? Placed : NotPlaced);
        Show();
        if (isPlaced && hasKeys) arrows.SelectAt(place);
    }

    private void OnSlotClicked(QuiverSlot slot)
    {
        if (carrier is not null) return;
        if (slot.IsEmpty) slots.Explain(slot);
        else
        {
            slots.TakeOut(slot.Arrow);
            SoundManager.PlaySound(Placed);
            Show();
        }
    }

    private void Show(bool animated = true)
    {
        slots.Arrange(Carried, animated);
        arrows.Arrange(arrow => slots.Contains(arrow), Carried, animated);
    }
}
