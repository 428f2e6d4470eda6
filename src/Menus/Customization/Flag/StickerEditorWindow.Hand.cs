using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;

namespace Kelthorn.Customization;

/// <summary>What the player does by hand: he takes stickers, carries, turns and stretches them, and lets go of them.</summary>
public sealed partial class StickerEditorWindow
{
    /// <summary>Seconds in which a second finger may still come: two turn what is chosen already.</summary>
    private const float SecondFingerTime = 0.1f;

    private const float WheelStretch = 1.08f;

    /// <summary>Touched, and on top of the others as soon as no second finger has come.</summary>
    private StickerPointer? pendingFront;

    private StickerPointer? carried;
    private PointerEvent? carrier;

    /// <summary>From the middle of the sticker to where it is held, in parts of the cloth; and from one finger to the other, in pixels.</summary>
    private Vector2 grab, span;

    private float touchTime;
    private bool wasOnCloth, isStretching;

    public void OnScroll(PointerEvent pointer) => StretchBy(MathF.Pow(WheelStretch, pointer.Scroll.Y));

    internal void Select(StickerPointer pointer)
    {
        if (Stage.Input.Touches.Count(static touch => !touch.IsOver) > 1) return;
        if (pointer != LastAdded) ValidateOwned();
        if (!pointer.IsAlive()) return;
        (pendingFront, touchTime) = (pointer, Time.Now);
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
        if (span != default) grab = Find(pointer.Position) - carried.Placement.Position;                     // two fingers turn it, and don't move it
        else MoveTo(Find(pointer.Position) - grab);
    }

    internal void Drop(PointerEvent pointer)
    {
        if (pointer == carrier) Drop();
    }

    /// <summary>Two fingers turn and stretch the chosen sticker, wherever they are.</summary>
    private void FollowFingers()
    {
        Vector2[] fingers = [.. Stage.Input.Touches.Where(static touch => !touch.IsOver).Select(static touch => touch.Position)];
        if (fingers.Length < 2 || Selected is null)
        {
            if (isStretching && carried is null) Save();
            (span, isStretching) = (default, false);
            return;
        }
        pendingFront = null;
        var former = span;
        var now = fingers[1] - fingers[0];
        if (former == default)
        {
            span = now;
            return;
        }
        float turn = MathF.IEEERemainder((MathF.Atan2(former.Y, former.X) - MathF.Atan2(now.Y, now.X)) * 180 / MathF.PI, 360), stretch = now.Length() / MathF.Max(1, former.Length());
        if (MathF.Abs(turn) <= 0.1f && MathF.Abs(now.Length() - former.Length()) <= 2) return;              // a hand trembles
        (span, isStretching) = (now, true);
        Change(Selected.Placement with { Angle = Selected.Placement.Angle + turn, Radius = Selected.Placement.Radius * stretch });
    }

    private void StretchBy(float factor)
    {
        if (Selected is null) return;
        Change(Selected.Placement with { Radius = Selected.Placement.Radius * factor });
        if (carried is null) Save();
    }

    /// <summary>Turns and stretches the chosen one.</summary>
    private void Change(StickerPositionData changed)
    {
        if (Selected is null) return;
        float radius = Math.Clamp(changed.Radius, MinRadius, MaxRadius);
        if (radius != Selected.Placement.Radius) StickerPointer.TellScaling(Selected.Placement.Radius);
        Selected.Placement = changed with { Radius = radius };
        if (carried is not null) ShowInHand();
    }

    private void BringToFront(StickerPointer pointer)
    {
        pendingFront = null;
        if (!pointer.IsAlive()) return;
        (Selected, cleared) = (pointer, []);
        if (pointers[^1] == pointer) return;
        pointers.Remove(pointer);
        pointers.Add(pointer);
        pointer.Transform.BringToFront();
        Save();
    }

    private void Take(StickerPointer pointer, PointerEvent? with)
    {
        (carried, carrier, wasOnCloth) = (pointer, with, pointer.IsPlaced);
        SoundManager.PlaySound("StickerTake");
        if (with is not null) pointer.Placement = pointer.Placement with { PosX = Find(with.Position).X - grab.X, PosY = Find(with.Position).Y - grab.Y };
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
        (carried, carrier) = (null, null);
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

    private void ThrowAway(StickerPointer thrown)
    {
        SoundManager.PlaySound("StickerDelete");
        var at = thrown.Placement.Position * new Vector2(FlagCloth.Width, FlagCloth.Height);
        if (carried is null && thrown == Selected && IsOnCloth(thrown.Placement.Position)) parts.Hand.Take(thrown.Placement, at);
        parts.Hand.Show(thrown.Placement, at, isBeside: true, hasFrame: false);
        parts.Hand.ThrowAway();
        Remove(thrown);
        if (thrown is { IsPlaced: true, IsTryOn: false }) Save();
    }
}
