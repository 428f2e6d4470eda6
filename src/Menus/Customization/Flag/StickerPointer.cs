using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>A sticker on the flag that is being painted: it can be taken in the hand, by the pointer or by keys.</summary>
public sealed class StickerPointer : Selectable, IDraggable, ISubmittable
{
    private const float LandingSeconds = 0.14f;

    private readonly StickerEditorWindow editor;
    private readonly StickerFace face;

    private StickerPointer(StickerEditorWindow editor, StickerFace face) => (this.editor, this.face) = (editor, face);

    /// <summary>For the tutorial: one was let go, and whether it was over the flag.</summary>
    public static event Action<bool>? StickerDropped;

    /// <summary>For the tutorial: one is about to be stretched; tells its radius.</summary>
    public static event Action<float>? StickerScaling;

    public StickerPositionData Placement { get => face.Placement; set => face.Placement = value; }

    /// <summary>The player doesn't have it, and only tries how it looks.</summary>
    public bool IsTryOn { get; set; }

    /// <summary>It has lain on the flag.</summary>
    public bool IsPlaced { get; set; }

    internal static StickerPointer Build(StickerEditorWindow editor, RectTransform parent, StickerPositionData placement, bool isTryOn)
    {
        var face = new SceneObject("Sticker", parent).Add(new StickerFace());
        face.Placement = placement;
        return face.Object.Add(new StickerPointer(editor, face) { IsTryOn = isTryOn });
    }

    internal static void TellDropped(bool isOnFlag) => StickerDropped.Raise(isOnFlag);

    internal static void TellScaling(float radius) => StickerScaling.Raise(radius);

    /// <param name="live">Whether it draws itself.</param>
    internal void Show(bool live) => face.IsDrawn = live;

    /// <summary>It comes out of the hand and is pressed flat.</summary>
    internal void Land() => this.Tween(1, 0, LandingSeconds, lift => face.Lift = lift);

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        if (pointer.Button == 0) editor.Select(this);
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        if (pointer.Button == 0) editor.Lift(this, pointer);
    }

    public void OnDrag(PointerEvent pointer) => editor.Carry(pointer);

    public void OnEndDrag(PointerEvent pointer) => editor.Drop(pointer);

    public void OnSubmit() => editor.TakeByKeys(this);

    public override void OnMove(Vector2 direction)
    {
        if (!editor.MoveByKeys(this, direction)) base.OnMove(direction);
    }

    public override void OnDeselect() => editor.ReleaseKeys(this);
}
