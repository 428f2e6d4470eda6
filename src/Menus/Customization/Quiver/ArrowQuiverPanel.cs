using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>The card of an arrow beside the quiver. Pressed, it goes in; dragged towards the quiver, it is carried there; dragged up or down, it moves the list.</summary>
internal sealed class ArrowQuiverPanel : UIScript, IDraggable
{
    private const float MoveSeconds = 0.25f, Below = 24, HoverRise = 4, RiseSpeed = 60;

    private readonly ScrollView list;
    private readonly ArrowFace face;
    private readonly Button button, info;
    private readonly CanvasGroup group;
    private readonly ArrowheadType arrow;
    private bool? restriction;
    private bool isDragged, isHidden = true;

    private ArrowQuiverPanel(ScrollView list, ArrowheadType arrow, ArrowFace face, Button button, Button info, CanvasGroup group) =>
        (this.list, this.arrow, this.face, this.button, this.info, this.group) = (list, arrow, face, button, info, group);

    public event Action Clicked { add => button.Clicked += value; remove => button.Clicked -= value; }

    public event Action InfoRequested { add => info.Clicked += value; remove => info.Clicked -= value; }

    public ArrowheadType Arrow => arrow;

    public bool IsLocked => face.IsLocked;

    public ArrowDragging? Dragging { get; set; }

    public static ArrowQuiverPanel Build(PageMaker make, ScrollView list, ArrowheadType arrow)
    {
        var card = new SceneObject($"{arrow}", list.Content);
        card.Rect.Place(0, 0, ArrowCard.Width, ArrowCard.Height);
        card.Add<HitArea>();
        var button = card.Add(new Button { IgnoresStrays = true });             // it moves up when the one before it is put in
        var face = ArrowFace.Build(make, card.Rect);
        var info = new SceneObject("Info", card.Rect);
        info.Rect.Anchor(0, 1).AnchoredPosition = new(ArrowCard.Info.X, -ArrowCard.Info.Y);
        info.Rect.SizeDelta = new(Style.Touch);
        info.Add<HitArea>();
        var infoButton = info.Add(new Button { IsNavigable = false });
        info.Add<ClickSound>();
        return card.Add(new ArrowQuiverPanel(list, arrow, face, button, infoButton, card.Add<CanvasGroup>()));
    }

    public void Refresh() => face.Show(arrow);

    /// <summary>Shows it there. It comes from a little below if it wasn't shown before.</summary>
    public void MoveTo(Vector2 place, bool animated)
    {
        var rect = Object.Rect;
        if (isHidden)
        {
            Object.SetActive(true);
            rect.MoveTo(place - new Vector2(0, Below), 0);
        }
        isHidden = false;
        Open();
        group.FadeTo(1, animated ? MoveSeconds : 0);
        rect.MoveTo(place, animated ? MoveSeconds : 0);
    }

    /// <param name="isCarried">It stays there unseen, because it still hears of the drag.</param>
    public void Hide(bool isCarried)
    {
        isHidden = true;
        group.FadeTo(0, 0);
        Open();
        Object.SetActive(isCarried);
    }

    public void Select() => button.Select();

    /// <summary>For the tutorial: true if this is the one that may be touched, null if all may.</summary>
    public void SetRestriction(bool? isChosen)
    {
        restriction = isChosen;
        Open();
    }

    public void OnDragPossible(PointerEvent pointer) => list.OnDragPossible(pointer);

    public void OnBeginDrag(PointerEvent pointer)
    {
        isDragged = !IsLocked && DragIcon.GoesAside(pointer);
        if (isDragged) Dragging?.Begin(arrow, pointer);
        else if (restriction is null) list.OnBeginDrag(pointer);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (isDragged) Dragging?.Move(pointer);
        else if (restriction is null) list.OnDrag(pointer);
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (isDragged) Dragging?.End(pointer);
        else list.OnEndDrag(pointer);
        isDragged = false;
    }

    protected override void OnFrame()
    {
        float goal = button.State switch { ControlState.Hover when !IsLocked => HoverRise, ControlState.Pressed => -HoverRise, _ => 0 };
        float at = face.Object.Rect.AnchoredPosition.Y, step = RiseSpeed * Time.UnscaledDelta;
        if (at != goal) face.Object.Rect.AnchoredPosition = new(0, at + Math.Clamp(goal - at, -step, step));
    }

    private void Open() => group.BlocksPointer = group.Interactable = !isHidden && restriction != false;
}
