using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>Lets a sticker be taken from the shelf: dragged towards the flag it goes into the player's hand, dragged up or down it moves the list.</summary>
public sealed class StickerIconPanel : UIScript, IDraggable
{
    /// <summary>A drag goes towards the flag if it isn't much steeper than this.</summary>
    private const float Steepest = 1.5f;

    private readonly ScrollView list;
    private readonly CustomizeScreen screen;
    private bool isTaken;

    internal StickerIconPanel(ScrollView list, CustomizeScreen screen) => (this.list, this.screen) = (list, screen);

    /// <summary>For the tutorial.</summary>
    public event Action? DragStarted;

    /// <inheritdoc cref="DragStarted"/>
    public event Action? DragEnded;

    /// <summary>What lies here now.</summary>
    public StickerData? Sticker { get; internal set; }

    private bool IsOpen => !screen.IsInputLocked || screen.TutorialStickerPanel == this;

    public void OnDragPossible(PointerEvent pointer) => list.OnDragPossible(pointer);

    public void OnBeginDrag(PointerEvent pointer)
    {
        if (!IsOpen) return;
        DragStarted.Raise();
        var way = Vector2.Abs(pointer.Position - pointer.PressPosition);
        isTaken = pointer.Button == 0 && way.Y <= way.X * Steepest && Sticker is not null && screen.TakeSticker(Sticker, pointer);
        if (!isTaken) list.OnBeginDrag(pointer);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (isTaken) screen.StickerEditor.Carry(pointer);
        else if (IsOpen) list.OnDrag(pointer);
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (isTaken) screen.StickerEditor.Drop(pointer);
        else list.OnEndDrag(pointer);
        isTaken = false;
        DragEnded.Raise();
    }
}
