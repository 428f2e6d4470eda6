using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>
/// Card for an arrow that isn't in the quiver. The player can add the arrow by clicking the card or dragging it to the quiver. Vertical
/// drags scroll the list.
/// </summary>
internal sealed class ArrowQuiverPanel : UIScript, IDraggable
{
    private const float MoveSeconds = 0.25f, HoverRise = 4;

    /// <summary>How far below its final position a card appears before it slides up, in canvas units.</summary>
    private const float AppearOffset = 24;

    /// <summary>Speed at which a card rises on hover, in canvas units per second.</summary>
    private const float RiseSpeed = 60;

    private readonly ScrollView list;
    private readonly ArrowFace face;
    private readonly Button button, info;
    private readonly CanvasGroup group;
    private readonly ArrowheadType arrow;

    /// <summary>Whether the tutorial allows the player to use this card, or null if there is no restriction.</summary>
    private bool? restriction;

    private bool isDragged, isHidden = true;

    private ArrowQuiverPanel(ScrollView list, ArrowheadType arrow, ArrowFace face, Button button, Button info, CanvasGroup group) =>
        (this.list, this.arrow, this.face, this.button, this.info, this.group) = (list, arrow, face, button, info, group);

    public event Action Clicked { add => button.Clicked += value; remove => button.Clicked -= value; }

    public event Action InfoRequested { add => info.Clicked += value; remove => info.Clicked -= value; }

    public ArrowheadType Arrow => arrow;

    public bool IsLocked => face.IsLocked;

    public ArrowDragCallbacks? DragCallbacks { get; set; }

    public static ArrowQuiverPanel Build(PageMaker make, ScrollView list, ArrowheadType arrow)
    {
        var card = new SceneObject($"{arrow}", list.Content);
        card.Rect.Place(0, 0, ArrowCard.Width, ArrowCard.Height);
        card.Add<HitArea>();
        var button = card.Add(new Button { IgnoresStrayClicks = true }); // when a card leaves the list, others move under the pointer
        var face = ArrowFace.Build(make, card.Rect);

        var info = new SceneObject("Info", card.Rect);
        info.Rect.Anchor(0, 1).AnchoredPosition = new(ArrowCard.InfoCenter.X, -ArrowCard.InfoCenter.Y);
        info.Rect.SizeDelta = new(Style.MinTouchSize);
        info.Add<HitArea>();
        var infoButton = info.Add(new Button { IsNavigable = false });
        info.Add<ClickSound>();
        return card.Add(new ArrowQuiverPanel(list, arrow, face, button, infoButton, card.Add<CanvasGroup>()));
    }

    public void Refresh() => face.Show(arrow);

    /// <summary>Moves the card to a position in the list. A hidden card appears and slides in from slightly below.</summary>
    public void MoveTo(Vector2 position, bool animated)
    {
        var rect = Object.Rect;
        if (isHidden)
        {
            Object.SetActive(true);
            rect.MoveTo(position - new Vector2(0, AppearOffset), 0);
        }

        isHidden = false;
        UpdateInteractable();
        group.FadeTo(1, animated ? MoveSeconds : 0);
        rect.MoveTo(position, animated ? MoveSeconds : 0);
    }

    /// <summary>Hides the card. If the player is dragging it, its object stays active to receive the drag events.</summary>
    public void Hide(bool isCarried)
    {
        isHidden = true;
        group.FadeTo(0, 0);
        UpdateInteractable();
        Object.SetActive(isCarried);
    }

    public void Select() => button.Select();

    /// <summary>
    /// Allows or blocks this card during the tutorial. Until the restriction is lifted, dragging the card doesn't scroll the list.
    /// </summary>
    /// <param name="isAllowed">Whether the player may use this card. Pass null to lift the restriction.</param>
    public void SetRestriction(bool? isAllowed)
    {
        restriction = isAllowed;
        UpdateInteractable();
    }

    public void OnDragPossible(PointerEvent pointer) => list.OnDragPossible(pointer);

    public void OnBeginDrag(PointerEvent pointer)
    {
        isDragged = !IsLocked && DragIcon.IsSideways(pointer);
        if (isDragged) DragCallbacks?.Begin(arrow, pointer);
        else if (restriction is null) list.OnBeginDrag(pointer);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (isDragged) DragCallbacks?.Move(pointer);
        else if (restriction is null) list.OnDrag(pointer);
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (isDragged) DragCallbacks?.End(pointer);
        else list.OnEndDrag(pointer);
        isDragged = false;
    }

    protected override void OnFrame()
    {
        float targetRise = button.State switch { ControlState.Hover when !IsLocked => HoverRise, ControlState.Pressed => -HoverRise, _ => 0 };
        float rise = face.Object.Rect.AnchoredPosition.Y;
        float step = RiseSpeed * Time.UnscaledDelta;
        if (rise != targetRise)
            face.Object.Rect.AnchoredPosition = new(0, rise + Math.Clamp(targetRise - rise, -step, step));
    }

    private void UpdateInteractable() => group.BlocksPointer = group.Interactable = !isHidden && restriction != false;
}
