using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;

namespace Kelthorn.Customization;

// Moving, rotating and scaling stickers with the mouse or fingers.
public sealed partial class StickerEditorWindow
{
    /// <summary>
    /// Delay before a press selects or deselects a sticker, in seconds. If a second finger touches the screen in the meantime, the gesture
    /// applies to the previously selected sticker instead.
    /// </summary>
    private const float SecondFingerTime = 0.1f;

    /// <summary>Factor by which each mouse wheel step scales the selected sticker.</summary>
    private const float WheelScale = 1.08f;

    /// <summary>The sticker that was just pressed and is about to be selected, or null. A second finger cancels the selection.</summary>
    private StickerPointer? pressedSticker;

    /// <summary>The sticker that the player is dragging or moving with keys, or null.</summary>
    private StickerPointer? carriedSticker;

    /// <summary>The pointer dragging the carried sticker, or null if the player moves the sticker with keys.</summary>
    private PointerEvent? dragPointer;

    /// <summary>Offset from the centre of the carried sticker to the pointer, as a fraction of the flag's size.</summary>
    private Vector2 grabOffset;

    /// <summary>Vector from the first finger to the second, in pixels. Zero if there is no two-finger gesture.</summary>
    private Vector2 fingerSpan;

    /// <summary>IDs of the first and the second finger of the two-finger gesture. A third finger can take the place of one of them.</summary>
    private (long First, long Second) fingerIds;

    private float touchTime;

    /// <summary>
    /// Whether the carried sticker has been over the flag. From then on, it crumples whenever it is beside the flag, where dropping it
    /// deletes it.
    /// </summary>
    private bool hasBeenOnCloth;

    /// <summary>Whether the current two-finger gesture has changed the selected sticker.</summary>
    private bool isPinching;

    public void OnScroll(PointerEvent pointer) => ScaleBy(MathF.Pow(WheelScale, pointer.Scroll.Y));

    internal void Select(StickerPointer sticker)
    {
        if (Stage.Input.Touches.Count(static touch => !touch.HasEnded) > 1) return;
        if (sticker != LastAdded) ValidateOwned();
        if (!sticker.IsAlive()) return;
        pressedSticker = sticker;
        touchTime = Time.Now;
    }

    internal void Lift(StickerPointer sticker, PointerEvent dragEvent)
    {
        if (carriedSticker is not null || fingerSpan != default || !sticker.IsAlive()) return;
        SelectAndBringToFront(sticker);
        grabOffset = FromPixels(dragEvent.PressPosition) - sticker.Placement.Position;
        Take(sticker, dragEvent);
    }

    internal void Carry(PointerEvent pointer)
    {
        if (pointer != dragPointer || carriedSticker is null) return;
        // Two fingers rotate and scale the sticker, but don't move it.
        if (fingerSpan != default) grabOffset = FromPixels(pointer.Position) - carriedSticker.Placement.Position;
        else MoveTo(FromPixels(pointer.Position) - grabOffset);
    }

    internal void Drop(PointerEvent pointer)
    {
        if (pointer == dragPointer) Drop();
    }

    /// <summary>Rotates and scales the selected sticker according to the current two-finger gesture.</summary>
    private void UpdateTwoFingerGesture()
    {
        const float minTurn = 0.1f;                         // degrees
        const float minSpanChange = 2;                      // pixels

        Touch[] fingers = [.. Stage.Input.Touches.Where(static touch => !touch.HasEnded)];
        if (fingers.Length < 2 || Selected is null)
        {
            EndTwoFingerGesture();
            return;
        }

        pressedSticker = null;
        var lastSpan = fingerSpan;
        var newSpan = fingers[1].Position - fingers[0].Position;
        var newFingerIds = (fingers[0].Id, fingers[1].Id);
        if (lastSpan == default || newFingerIds != fingerIds)
        {
            fingerSpan = newSpan;
            fingerIds = newFingerIds;
            return;
        }

        float turn = MathF.IEEERemainder((MathF.Atan2(lastSpan.Y, lastSpan.X) - MathF.Atan2(newSpan.Y, newSpan.X)) * 180 / MathF.PI, 360);
        float scale = newSpan.Length() / MathF.Max(1, lastSpan.Length());
        bool isTrembling = MathF.Abs(turn) <= minTurn && MathF.Abs(newSpan.Length() - lastSpan.Length()) <= minSpanChange;
        if (isTrembling) return;

        fingerSpan = newSpan;
        isPinching = true;
        ChangeSelected(Selected.Placement with { Angle = Selected.Placement.Angle + turn, Radius = Selected.Placement.Radius * scale });
    }

    /// <summary>Ends the two-finger gesture, if there is one, and saves its changes.</summary>
    private void EndTwoFingerGesture()
    {
        if (isPinching && carriedSticker is null) Save();
        fingerSpan = default;
        isPinching = false;
    }

    private void ScaleBy(float factor)
    {
        if (Selected is null) return;
        ChangeSelected(Selected.Placement with { Radius = Selected.Placement.Radius * factor });
        if (carriedSticker is null) Save();
    }

    /// <summary>Applies a new angle and radius to the selected sticker. Clamps the radius to the allowed range.</summary>
    private void ChangeSelected(StickerPositionData placement)
    {
        if (Selected is null) return;
        float radius = Math.Clamp(placement.Radius, MinRadius, MaxRadius);
        if (radius != Selected.Placement.Radius) StickerPointer.NotifyScaling(Selected.Placement.Radius);
        Selected.Placement = placement with { Radius = radius };
        if (carriedSticker is not null) UpdateHand();
    }

    /// <summary>Selects a sticker and brings it to the front.</summary>
    private void SelectAndBringToFront(StickerPointer sticker)
    {
        pressedSticker = null;
        if (!sticker.IsAlive()) return;
        Selected = sticker;
        clearedStickers = [];
        if (stickers[^1] == sticker) return;
        stickers.Remove(sticker);
        stickers.Add(sticker);
        sticker.Transform.BringToFront();
        Save();
    }

    /// <summary>Picks up a sticker, to be moved with the pointer or with keys.</summary>
    /// <param name="sticker">The sticker to pick up.</param>
    /// <param name="dragEvent">The pointer dragging the sticker, or null if the player moves it with keys.</param>
    private void Take(StickerPointer sticker, PointerEvent? dragEvent)
    {
        carriedSticker = sticker;
        dragPointer = dragEvent;
        hasBeenOnCloth = sticker.IsPlaced;
        SoundManager.PlaySound("StickerTake");

        if (dragEvent is not null)
        {
            var position = FromPixels(dragEvent.Position) - grabOffset;
            sticker.Placement = sticker.Placement with { PosX = position.X, PosY = position.Y };
        }
        parts.Hand.Take(sticker.Placement, sticker.Placement.Position * new Vector2(FlagCloth.Width, FlagCloth.Height));
        UpdateHand();
    }

    private void MoveTo(Vector2 position)
    {
        carriedSticker!.Placement = carriedSticker.Placement with { PosX = position.X, PosY = position.Y };
        UpdateHand();
    }

    private void UpdateHand()
    {
        var sticker = carriedSticker!.Placement;
        bool isOnCloth = IsOnCloth(sticker.Position);
        hasBeenOnCloth |= isOnCloth;
        parts.Hand.Show(sticker, sticker.Position * new Vector2(FlagCloth.Width, FlagCloth.Height), hasBeenOnCloth && !isOnCloth, isOnCloth && !HasFocusMark);
    }

    private void Drop()
    {
        var dropped = carriedSticker!;
        carriedSticker = null;
        dragPointer = null;

        bool isOnCloth = IsOnCloth(dropped.Placement.Position);
        if (isOnCloth)
        {
            parts.Hand.Hide();
            dropped.IsPlaced = true;
            dropped.Land();
            SoundManager.PlaySound("ButtonClick");
            if (!dropped.IsTryOn) Save();
        }
        else ThrowAway(dropped);
        StickerPointer.NotifyDropped(isOnCloth);
    }

    /// <summary>Deletes a sticker and plays an animation of it falling off the flag.</summary>
    private void ThrowAway(StickerPointer sticker)
    {
        SoundManager.PlaySound("StickerDelete");
        var position = sticker.Placement.Position * new Vector2(FlagCloth.Width, FlagCloth.Height);

        // A sticker deleted with a key is still on the flag, so StickerHand has to take it over before the animation.
        bool isLyingOnCloth = carriedSticker is null && sticker == Selected && IsOnCloth(sticker.Placement.Position);
        if (isLyingOnCloth) parts.Hand.Take(sticker.Placement, position);
        parts.Hand.Show(sticker.Placement, position, isBesideCloth: true, hasFrame: false);
        parts.Hand.ThrowAway();

        Remove(sticker);
        if (sticker is { IsPlaced: true, IsTryOn: false }) Save();
    }
}
