using System.Numerics;
using Kelthorn.Engine;

namespace Kelthorn.Customization;

// Moving, rotating and scaling stickers with keys or a game pad. The first press of the confirm key picks up the focused sticker, and the
// direction keys move it. The second press puts the sticker down, and the direction keys rotate and scale it. The third press ends this, as
// does the back button.
public sealed partial class StickerEditorWindow
{
    /// <summary>How far the first press of a direction key moves a sticker, as a fraction of the cloth's size.</summary>
    private const float Step = 0.015f;

    /// <summary>How much longer each step gets while a direction key is held down, as a fraction of the cloth's size.</summary>
    private const float StepGrowth = 0.005f;

    /// <summary>Longest step while a direction key is held down, as a fraction of the cloth's size.</summary>
    private const float MaxStep = 0.06f;

    /// <summary>Rotation per press of a direction key, in degrees.</summary>
    private const float TurnStep = 6;

    /// <summary>Factor by which one press of the up key enlarges a sticker.</summary>
    private const float KeyStretch = 1.06f;

    /// <summary>Longest time between two steps at which a key still counts as held down, in seconds.</summary>
    private const float PauseBetweenSteps = 0.25f;

    private KeyHold keys;
    private float lastStep, step;

    /// <summary>What the direction keys do with the selected sticker.</summary>
    private enum KeyHold { None, Move, Turn }

    /// <summary>Handles the confirm key on a sticker: picks it up, puts it down, or stops rotating and scaling it.</summary>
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

    /// <summary>
    /// Moves, rotates or scales a sticker with the direction keys. Returns false if no sticker was picked up with keys, so that the focus
    /// moves instead.
    /// </summary>
    internal bool MoveByKeys(StickerPointer pointer, Vector2 direction)
    {
        if (keys == KeyHold.None) return false;
        var placement = pointer.Placement;
        if (keys == KeyHold.Turn)
        {
            Change(placement with { Angle = placement.Angle + TurnStep * direction.X, Radius = placement.Radius * MathF.Pow(KeyStretch, direction.Y) });
            return true;
        }

        // While a key is held down, the steps get longer.
        float now = (float)Time.UnscaledNow;
        step = now < lastStep + PauseBetweenSteps ? MathF.Min(MaxStep, step + StepGrowth) : Step;
        lastStep = now;
        MoveTo(placement.Position + step * direction * new Vector2(1, -1));
        return true;
    }

    /// <summary>
    /// Stops controlling a sticker with keys. If the keys were moving the sticker, it is dropped at its current position.
    /// </summary>
    internal void ReleaseKeys(StickerPointer pointer)
    {
        if (keys == KeyHold.None || pointer != Selected) return;
        var endedMode = keys;
        Hold(KeyHold.None);
        if (endedMode == KeyHold.Turn) Save();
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
