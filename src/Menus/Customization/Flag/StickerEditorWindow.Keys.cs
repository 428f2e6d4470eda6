using System.Numerics;
using Kelthorn.Engine;

namespace Kelthorn.Customization;

// Moving, rotating and scaling stickers with keys or a gamepad. The first press of the confirm key picks up the focused sticker, which the
// direction keys then move. The second press puts it down, and the direction keys now rotate and scale it. The third press ends this, as
// does the back button.
public sealed partial class StickerEditorWindow
{
    /// <summary>Distance that a sticker moves on the first press of a direction key, as a fraction of the flag's size.</summary>
    private const float FirstStep = 0.015f;

    /// <summary>
    /// Increase in distance with each repeated step while a direction key is held down, as a fraction of the flag's size.
    /// </summary>
    private const float StepGrowth = 0.005f;

    /// <summary>Maximum distance per step while a direction key is held down, as a fraction of the flag's size.</summary>
    private const float MaxStep = 0.06f;

    /// <summary>Rotation per press of the left or right key, in degrees.</summary>
    private const float TurnStep = 6;

    /// <summary>Factor by which each press of the up key scales the selected sticker. The down key reverses this.</summary>
    private const float KeyScale = 1.06f;

    /// <summary>Maximum time between two steps for a direction key to count as held down, in seconds.</summary>
    private const float MaxRepeatInterval = 0.25f;

    private KeyMode keyMode;
    private double lastStepTime;
    private float stepLength;

    /// <summary>Action of the direction keys on the selected sticker.</summary>
    private enum KeyMode { None, Move, Turn }

    /// <summary>Handles the confirm key on a sticker: picks it up, puts it down, or stops rotating and scaling it.</summary>
    internal void ConfirmByKeys(StickerPointer sticker)
    {
        if (dragPointer is not null) return;
        switch (keyMode)
        {
            case KeyMode.None:
                if (sticker != LastAdded) ValidateOwned();
                if (!sticker.IsAlive()) return;
                SelectAndBringToFront(sticker);
                Take(sticker, null);
                SetKeyMode(KeyMode.Move);

                break;
            case KeyMode.Move:
                Drop();
                SetKeyMode(Selected == sticker ? KeyMode.Turn : KeyMode.None);

                break;
            default:
                ReleaseKeys(sticker);
                break;
        }
    }

    /// <summary>
    /// Moves, rotates or scales a sticker with the direction keys. Returns false if the player hasn't picked up a sticker with keys; the
    /// direction keys then move the focus.
    /// </summary>
    internal bool MoveByKeys(StickerPointer sticker, Vector2 direction)
    {
        if (keyMode == KeyMode.None) return false;
        var placement = sticker.Placement;
        if (keyMode == KeyMode.Turn)
        {
            ChangeSelected(placement with { Angle = placement.Angle + TurnStep * direction.X, Radius = placement.Radius * MathF.Pow(KeyScale, direction.Y) });
            return true;
        }

        // While a key is held down, the steps get longer.
        double now = Time.UnscaledNow;
        stepLength = now < lastStepTime + MaxRepeatInterval ? MathF.Min(MaxStep, stepLength + StepGrowth) : FirstStep;
        lastStepTime = now;
        MoveTo(placement.Position + stepLength * direction * new Vector2(1, -1));
        return true;
    }

    /// <summary>
    /// Stops controlling a sticker with keys. If the keys were moving the sticker, it is dropped at its current position.
    /// </summary>
    internal void ReleaseKeys(StickerPointer sticker)
    {
        if (keyMode == KeyMode.None || sticker != Selected) return;
        var endedMode = keyMode;
        SetKeyMode(KeyMode.None);
        if (endedMode == KeyMode.Turn) Save();
        else if (carriedSticker is not null) Drop();
    }

    private void HoldByKeys(StickerPointer sticker)
    {
        sticker.Select();
        SetKeyMode(KeyMode.Move);
    }

    private void SetKeyMode(KeyMode mode)
    {
        keyMode = mode;
        parts.Frame.IsHeldByKeys = mode == KeyMode.Turn;
        parts.Back.Enabled = mode != KeyMode.None;
    }
}
