using System.Numerics;
using Kelthorn.Engine;

namespace Kelthorn.Customization;

/// <summary>
/// Keys and game pads: confirming takes the marked sticker in the hand, and directions move it; confirming again puts it down, and directions turn and stretch it;
/// confirming once more, or going back, lets go of it.
/// </summary>
public sealed partial class StickerEditorWindow
{
    private const float Step = 0.015f, StepGrowth = 0.005f, MaxStep = 0.06f, TurnStep = 6, KeyStretch = 1.06f, PauseBetweenSteps = 0.25f;

    private KeyHold keys;
    private float lastStep, step;

    private enum KeyHold { None, Move, Turn }

    internal void TakeByKeys(StickerPointer pointer)
    {
        switch (keys)
        {
            case KeyHold.None:
                if (pointer != LastAdded) ValidateOwned();
                if (!pointer.IsAlive()) return;
                BringToFront(pointer);
                Take(pointer, null);
                Hold(KeyHold.Move);
                break;
            case KeyHold.Move:
                Drop();
                Hold(Selected == pointer ? KeyHold.Turn : KeyHold.None);
                break;
            default:
                ReleaseKeys(pointer);
                break;
        }
    }

    /// <summary>False if the direction should lead to another element.</summary>
    internal bool MoveByKeys(StickerPointer pointer, Vector2 direction)
    {
        if (keys == KeyHold.None) return false;
        var sticker = pointer.Placement;
        if (keys == KeyHold.Turn)
        {
            Change(sticker with { Angle = sticker.Angle + TurnStep * direction.X, Radius = sticker.Radius * MathF.Pow(KeyStretch, direction.Y) });
            return true;
        }
        // Whoever holds a key down has a long way to go.
        float now = (float)Time.UnscaledNow;
        step = now < lastStep + PauseBetweenSteps ? MathF.Min(MaxStep, step + StepGrowth) : Step;
        lastStep = now;
        MoveTo(sticker.Position + step * direction * new Vector2(1, -1));
        return true;
    }

    /// <summary>It stays as it is now.</summary>
    internal void ReleaseKeys(StickerPointer pointer)
    {
        if (keys == KeyHold.None || pointer != Selected) return;
        var held = keys;
        Hold(KeyHold.None);
        if (held == KeyHold.Turn) Save();
        else if (carried is not null) Drop();
    }

    private void HoldByKeys(StickerPointer pointer)
    {
        pointer.Select();
        Hold(KeyHold.Move);
    }

    private void Hold(KeyHold held)
    {
        keys = held;
        parts.Frame.IsHeldByKeys = held == KeyHold.Turn;
        parts.Back.Enabled = held != KeyHold.None;
    }
}
