using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>A sticker, which goes onto the flag.</summary>
public sealed class StickerIconPanel : DraggedIcon
{
    internal StickerIconPanel(IconFace face, ScrollView list, CustomizeScreen screen) : base(face, list, screen) { }

    /// <summary>For the tutorial.</summary>
    public event Action? DragStarted;

    /// <inheritdoc cref="DragStarted"/>
    public event Action? DragEnded;

    private protected override bool IsOpen => base.IsOpen || Screen.TutorialStickerPanel == this;

    public override void OnBeginDrag(PointerEvent pointer)
    {
        if (IsOpen) DragStarted.Raise();
        base.OnBeginDrag(pointer);
    }

    public override void OnEndDrag(PointerEvent pointer)
    {
        base.OnEndDrag(pointer);
        DragEnded.Raise();
    }

    private protected override bool Take(CustomizationItemData item, PointerEvent pointer) => Screen.TakeSticker((StickerData)item, pointer);

    private protected override void Carry(PointerEvent pointer) => Screen.StickerEditor.Carry(pointer);

    private protected override void LetGo(PointerEvent pointer) => Screen.StickerEditor.Drop(pointer);
}
