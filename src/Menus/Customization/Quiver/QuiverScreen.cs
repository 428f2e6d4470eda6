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
/// Page where the player chooses arrows for battles. It shows the open quiver next to a list of all other arrows. A dragged arrow keeps its
/// slot until it is dropped somewhere else.
/// </summary>
public sealed class QuiverScreen : UiScreen, IDropTarget
{
    public const string PageName = "QuiverScreen";

    /// <summary>Names of the sounds for a successful and a failed attempt to move an arrow.</summary>
    private const string PlacedSound = "ArrowPlaced", NotPlacedSound = "ArrowPlacingFailed";

    private readonly QuiverSlotsPanel slots;
    private readonly ArrowsQuiverWindow arrows;
    private readonly ArrowDragIcon icon;

    /// <summary>The pointer that is dragging an arrow, or null if there is none.</summary>
    private PointerEvent? dragPointer;

    private QuiverScreen(QuiverSlotsPanel slots, ArrowsQuiverWindow arrows, ArrowDragIcon icon)
    {
        (this.slots, this.arrows, this.icon) = (slots, arrows, icon);
        slots.SlotClicked += OnSlotClicked;
        arrows.CardClicked += OnCardClicked;
        slots.DragCallbacks = arrows.DragCallbacks = new(BeginDrag, Drag, EndDrag);
    }

    /// <summary>Raised when the player starts to drag an arrow. Used by the tutorial.</summary>
    public static event Action? DragStarted;

    /// <summary>Raised when the player drops an arrow or the drag is cancelled. Used by the tutorial.</summary>
    public static event Action? DragEnded;

    public override string ScreenName => PageName;

    /// <summary>The arrow being dragged, or <see cref="ArrowheadType.None"/>.</summary>
    private ArrowheadType CarriedArrow => dragPointer is null ? ArrowheadType.None : icon.Arrow;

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
        UpdateArrows(animated: false);
        EventSystem.Current.FirstSelected = arrows.FirstCard?.Object;
    }

    public void OnDrop(PointerEvent pointer)
    {
        if (pointer != dragPointer) return;
        var arrow = CarriedArrow;
        bool wasInside = slots.Contains(arrow);
        var slot = slots.Find(pointer.Position, arrow);

        dragPointer = null;
        if (slot is not null) slots.Put(arrow, slot);
        else if (wasInside && !slots.IsOver(pointer.Position)) slots.TakeOut(arrow);
        icon.Hide(atOnce: slot is not null);

        bool hasMoved = slot is not null || (!slots.Contains(arrow) && wasInside);
        SoundManager.PlaySound(hasMoved ? PlacedSound : NotPlacedSound);
        UpdateArrows();
        DragEnded.Raise();
    }

    /// <summary>
    /// Lets the player use only the given arrow during the tutorial. Call <see cref="RemoveArrowRestriction"/> to lift the restriction.
    /// </summary>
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

    /// <summary>Returns the rectangle of an arrow's card, or null if the arrow has no card. The tutorial points to it.</summary>
    public RectTransform? GetArrowCardRect(ArrowheadType arrow) => arrows.GetCardRect(arrow);

    /// <summary>Returns the rectangle of the first quiver slot. The tutorial points to it.</summary>
    public RectTransform GetFirstSlotRect() => slots.Slots[0].Object.Rect;

    /// <summary>Cancels the drag when the page closes. The arrow stays in its previous slot or in the list.</summary>
    protected override void OnDisabled()
    {
        dragPointer = null;
        icon.Hide(atOnce: true);
    }

    private static void CloseScreen() => UITransitionEffect.I.PlayTransition(UiController.BackScreen);

    private void BeginDrag(ArrowheadType arrow, PointerEvent pointer)
    {
        if (dragPointer is not null) return;
        dragPointer = pointer;
        icon.Show(arrow, pointer.Position);
        UpdateArrows();
        DragStarted.Raise();
    }

    private void Drag(PointerEvent pointer)
    {
        if (pointer != dragPointer) return;
        var slot = slots.Find(pointer.Position, CarriedArrow);
        icon.MoveTo(pointer.Position, isOverSlot: slot is not null);
        slots.Select(slot);
    }

    /// <summary>Cancels a drag that ended without a call to <see cref="OnDrop"/>, for example because the window lost focus.</summary>
    private void EndDrag(PointerEvent pointer)
    {
        if (pointer != dragPointer) return;
        dragPointer = null;
        icon.Hide(atOnce: false);
        UpdateArrows();
        DragEnded.Raise();
    }

    private void OnCardClicked(ArrowheadType arrow)
    {
        if (dragPointer is not null) return;
        bool hasKeys = EventSystem.Current.ShowsFocus;
        int index = arrows.IndexOf(arrow);
        bool isPlaced = slots.TryPlace(arrow);
        SoundManager.PlaySound(isPlaced ? PlacedSound : NotPlacedSound);
        UpdateArrows();
        if (isPlaced && hasKeys) arrows.SelectAt(index);
    }

    private void OnSlotClicked(QuiverSlot slot)
    {
        if (dragPointer is not null) return;
        if (slot.IsEmpty) slots.Explain(slot);
        else
        {
            slots.TakeOut(slot.Arrow);
            SoundManager.PlaySound(PlacedSound);
            UpdateArrows();
        }
    }

    private void UpdateArrows(bool animated = true)
    {
        slots.Arrange(CarriedArrow, animated);
        arrows.Arrange(arrow => slots.Contains(arrow), CarriedArrow, animated);
    }
}
