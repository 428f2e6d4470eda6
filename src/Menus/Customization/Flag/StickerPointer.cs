using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>A sticker in the flag editor. The player can pick it up with the pointer or with keys.</summary>
public sealed class StickerPointer : Selectable, IDraggable, ISubmittable
{
    private const float LandingSeconds = 0.14f;

    private readonly StickerEditorWindow editor;
    private readonly StickerFace face;

    private StickerPointer(StickerEditorWindow editor, StickerFace face) => (this.editor, this.face) = (editor, face);

    /// <summary>Raised when the player drops a sticker. The argument is true if it landed on the flag. Used by the tutorial.</summary>
    public static event Action<bool>? StickerDropped;

    /// <summary>Raised just before a sticker's size changes. The argument is its old radius. Used by the tutorial.</summary>
    public static event Action<float>? StickerScaling;

    public StickerPositionData Placement { get => face.Placement; set => face.Placement = value; }

    /// <summary>Whether the player is only previewing this sticker and doesn't own it.</summary>
    public bool IsTryOn { get; set; }

    /// <summary>Whether the sticker has been dropped on the flag. False for a new sticker that the player is still moving.</summary>
    public bool IsPlaced { get; set; }

    internal static StickerPointer Build(StickerEditorWindow editor, RectTransform parent, StickerPositionData placement, bool isTryOn)
    {
        var face = new SceneObject("Sticker", parent).Add(new StickerFace());
        face.Placement = placement;
        return face.Object.Add(new StickerPointer(editor, face) { IsTryOn = isTryOn });
    }

    internal static void NotifyDropped(bool isOnFlag) => StickerDropped.Raise(isOnFlag);

    internal static void NotifyScaling(float radius) => StickerScaling.Raise(radius);

    /// <summary>
    /// Sets whether the sticker draws itself. Pass false while the <see cref="StickerLayer"/> or the <see cref="StickerHand"/> draws it.
    /// </summary>
    internal void SetDrawn(bool isDrawn) => face.IsDrawn = isDrawn;

    /// <summary>Plays the animation of a dropped sticker settling on the flag.</summary>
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

    public void OnSubmit() => editor.ConfirmByKeys(this);

    public override void OnMove(Vector2 direction)
    {
        if (!editor.MoveByKeys(this, direction)) base.OnMove(direction);
    }

    public override void OnDeselect() => editor.ReleaseKeys(this);
}
