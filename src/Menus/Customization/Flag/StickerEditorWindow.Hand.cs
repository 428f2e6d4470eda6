using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;

namespace Kelthorn.Customization;

// Moving, rotating and scaling stickers with the mouse or fingers.
public sealed partial class StickerEditorWindow
{
    /// <summary>
    /// How long the editor waits for a second finger before it selects a pressed sticker, in seconds. Two fingers change the sticker that
    /// is already selected.
    /// </summary>
    private const float SecondFingerTime = 0.1f;

    /// <summary>Factor by which one step of the mouse wheel enlarges the selected sticker.</summary>
    private const float WheelStretch = 1.08f;

    /// <summary>The sticker that was just pressed. It is selected unless a second finger follows.</summary>
    private StickerPointer? pendingFront;

    /// <summary>The sticker that the player is carrying, or null.</summary>
    private StickerPointer? carried;

    /// <summary>The pointer that drags the carried sticker, or null if keys move it.</summary>
    private PointerEvent? carrier;

    /// <summary>Offset from the centre of the carried sticker to the pointer, as a fraction of the cloth's size.</summary>
    private Vector2 grab;

    /// <summary>Vector from the first finger to the second, in pixels. Zero unless two fingers are changing a sticker.</summary>
    private Vector2 span;

    private float touchTime;

    /// <summary>Whether the carried sticker has been over the cloth. A new sticker from the shelf doesn't crumple before that.</summary>
    private bool wasOnCloth;

    /// <summary>Whether two fingers have changed the selected sticker since they touched the screen.</summary>
    private bool isStretching;

    public void OnScroll(PointerEvent pointer) => StretchBy(MathF.Pow(WheelStretch, pointer.Scroll.Y));

    internal void Select(StickerPointer pointer)
    {
        if (Stage.Input.Touches.Count(static touch => !touch.IsOver) > 1) return;
        if (pointer != LastAdded) ValidateOwned();
        if (!pointer.IsAlive()) return;
        pendingFront = pointer;
        touchTime = Time.Now;
    }

    internal void Lift(StickerPointer pointer, PointerEvent with)
    {
        if (carried is not null || span != default || !pointer.IsAlive()) return;
        BringToFront(pointer);
        grab = Find(with.PressPosition) - pointer.Placement.Position;
        Take(pointer, with);
    }

    internal void Carry(PointerEvent pointer)
    {
        if (pointer != carrier || carried is null) return;
        // Two fingers rotate and scale the sticker, but don't move it.
        if (span != default) grab = Find(pointer.Position) - carried.Placement.Position;
        else MoveTo(Find(pointer.Position) - grab);
    }

    internal void Drop(PointerEvent pointer)
    {
        if (pointer == carrier) Drop();
    }

    /// <summary>Rotates and scales the selected sticker with two fingers.</summary>
    private void FollowFingers()
    {
        const float minTurn = 0.1f;                         // degrees
        const float minSpanChange = 2;                      // pixels

        Vector2[] fingers = [.. Stage.Input.Touches.Where(static touch => !touch.IsOver).Select(static touch => touch.Position)];
        if (fingers.Length < 2 || Selected is null)
        {
            if (isStretching && carried is null) Save();
            span = default;
            isStretching = false;
            return;
        }

        pendingFront = null;
        var lastSpan = span;
        var newSpan = fingers[1] - fingers[0];
        if (lastSpan == default)
        {
            span = newSpan;
            return;
        }

        float turn = MathF.IEEERemainder((MathF.Atan2(lastSpan.Y, lastSpan.X) - MathF.Atan2(newSpan.Y, newSpan.X)) * 180 / MathF.PI, 360);
        float scale = newSpan.Length() / MathF.Max(1, lastSpan.Length());
        bool isTrembling = MathF.Abs(turn) <= minTurn && MathF.Abs(newSpan.Length() - lastSpan.Length()) <= minSpanChange;
        if (isTrembling) return;

        span = newSpan;
        isStretching = true;
        Change(Selected.Placement with { Angle = Selected.Placement.Angle + turn, Radius = Selected.Placement.Radius * scale });
    }

    private void StretchBy(float factor)
    {
        if (Selected is null) return;
        Change(Selected.Placement with { Radius = Selected.Placement.Radius * factor });
        if (carried is null) Save();
    }

    /// <summary>Applies a new angle and radius to the selected sticker. The radius is clamped to its limits.</summary>
    private void Change(StickerPositionData changed)
    {
        if (Selected is null) return;
        float radius = Math.Clamp(changed.Radius, MinRadius, MaxRadius);
        if (radius != Selected.Placement.Radius) StickerPointer.TellScaling(Selected.Placement.Radius);
        Selected.Placement = changed with { Radius = radius };
        if (carried is not null) ShowInHand();
    }

    /// <summary>Selects a sticker and moves it above all others.</summary>
    private void BringToFront(StickerPointer pointer)
    {
        pendingFront = null;
        if (!pointer.IsAlive()) return;
        Selected = pointer;
        cleared = [];
        if (pointers[^1] == pointer) return;
        pointers.Remove(pointer);
        pointers.Add(pointer);
        pointer.Transform.BringToFront();
        Save();
    }

    /// <summary>Puts a sticker into the player's hand.</summary>
    /// <param name="pointer">The sticker to carry.</param>
    /// <param name="with">The pointer that drags the sticker, or null if keys move it.</param>
    private void Take(StickerPointer pointer, PointerEvent? with)
    {
        carried = pointer;
        carrier = with;
        wasOnCloth = pointer.IsPlaced;
        SoundManager.PlaySound("StickerTake");

        if (with is not null)
        {
            var position = Find(with.Position) - grab;
            pointer.Placement = pointer.Placement with { PosX = position.X, PosY = position.Y };
        }
        parts.Hand.Take(pointer.Placement, pointer.Placement.Position * new Vector2(FlagCloth.Width, FlagCloth.Height));
        ShowInHand();
    }

    private void MoveTo(Vector2 at)
    {
        carried!.Placement = carried.Placement with { PosX = at.X, PosY = at.Y };
        ShowInHand();
    }

    private void ShowInHand()
    {
        var sticker = carried!.Placement;
        bool isOn = IsOnCloth(sticker.Position);
        wasOnCloth |= isOn;
        parts.Hand.Show(sticker, sticker.Position * new Vector2(FlagCloth.Width, FlagCloth.Height), wasOnCloth && !isOn, isOn && !IsMarked);
    }

    private void Drop()
    {
        var dropped = carried!;
        carried = null;
        carrier = null;

        bool isOn = IsOnCloth(dropped.Placement.Position);
        if (isOn)
        {
            parts.Hand.Empty();
            dropped.IsPlaced = true;
            dropped.Land();
            SoundManager.PlaySound("ButtonClick");
            if (!dropped.IsTryOn) Save();
        }
        else ThrowAway(dropped);
        StickerPointer.TellDropped(isOn);
    }

    /// <summary>Deletes a sticker and plays the animation of its fall.</summary>
    private void ThrowAway(StickerPointer thrown)
    {
        SoundManager.PlaySound("StickerDelete");
        var at = thrown.Placement.Position * new Vector2(FlagCloth.Width, FlagCloth.Height);

        // A sticker that is deleted with a key lies on the cloth, so the hand doesn't show it yet.
        bool isLyingOnCloth = carried is null && thrown == Selected && IsOnCloth(thrown.Placement.Position);
        if (isLyingOnCloth) parts.Hand.Take(thrown.Placement, at);
        parts.Hand.Show(thrown.Placement, at, isBeside: true, hasFrame: false);
        parts.Hand.ThrowAway();

        Remove(thrown);
        if (thrown is { IsPlaced: true, IsTryOn: false }) Save();
    }
}
