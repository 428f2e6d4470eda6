using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Aims by dragging with a finger or the mouse. The direction of the drag sets the aim, and its length draws the bow. Players can drag away
/// from the opponent, as if pulling the bowstring, or towards them. Letting go shoots, unless the drag is too short.
/// </summary>
/// <param name="controller">Controller of the player's archer.</param>
/// <param name="opponentSide">The opponent's side of the field.</param>
/// <param name="dpi">Screen resolution in pixels per inch.</param>
public sealed class DragAimInput(ArcherInputController controller, Side opponentSide, float dpi) : IAimInput
{
    /// <summary>Drag length that fully draws the bow, as a fraction of the screen height.</summary>
    public const float FullPull = 0.3f;

    /// <summary>Minimum drag length for aiming, in inches.</summary>
    public const float DeadZone = 0.3f;

    /// <summary>Width of the border along the screen edges where players can't aim, in inches.</summary>
    private const float BorderMargin = 0.02f;

    private readonly bool isOpponentOnRight = opponentSide == Side.Right;
    private Vector2 dragStart;

    /// <summary>Screen size at the start of the drag, in pixels.</summary>
    private Vector2 screenSizeAtStart;

    /// <summary>Start position of a touch whose drag was cancelled. That touch can't start another drag.</summary>
    private Vector2? cancelledTouchStart;
    private float pull;

    /// <summary>Whether a drag is in progress. Aiming only starts once the drag is long enough.</summary>
    private bool isDragging;
    private bool isAiming;

    /// <summary>Whether the player is dragging to the left.</summary>
    private bool isDragToLeft;

    /// <summary>Whether the player has already been asked to choose another arrow during this touch.</summary>
    private bool hasAskedForArrow;

    private static TouchInput Reader => GameInputManager.Touch;

    private static Vector2 ScreenSize => Stage.Current.Screen.Size;

    public void Step()
    {
        int fingers = Stage.Current.Input.Touches.Count;
        if (fingers == 0) Cancel();                         // needed if the drag has turned into a pinch
        // Once a drag has begun, other fingers don't affect it.
        bool isSingleTouch = fingers == 1 ? Reader.Mode != TouchMode.Scale : Reader.Mode == TouchMode.SingleTouch;
        if (!isSingleTouch || !GameInputManager.IsEnabled) return;

        var touch = Reader.Current;
        if (touch.Phase is TouchPhase.Ended or TouchPhase.Canceled)
        {
            Release(shoot: touch.Phase == TouchPhase.Ended);
            return;
        }
        if (!isDragging) TouchDown(touch);
        if (isDragging) Drag(touch.Position);
    }

    public void Cancel()
    {
        if (isDragging) cancelledTouchStart = dragStart;
        Release(shoot: false);
    }

    /// <summary>
    /// Starts a drag, even if the finger was already down before the archer was ready. Ignores a touch whose drag was cancelled.
    /// </summary>
    private void TouchDown(TouchData touch)
    {
        bool isCancelled = touch.StartPosition == cancelledTouchStart && touch.Phase != TouchPhase.Began;
        if (isCancelled || !IsInsideScreen(touch.Position) || TouchInput.IsOverUI(touch.StartPosition)) return;
        if (RoundUI.I.CurrentArcher is not { } archer) return;

        if (!archer.HasArrows(archer.CurrentArrowhead))
        {
            if (hasAskedForArrow || Vector2.Distance(touch.StartPosition, touch.Position) < DeadZone * dpi) return;
            hasAskedForArrow = true;
            RoundUI.I.AskForArrow();
            return;
        }

        isDragging = true;
        dragStart = touch.StartPosition;
        screenSizeAtStart = ScreenSize;
        cancelledTouchStart = null;
        RoundUI.I.ShowDragStart(dragStart);
    }

    private void Drag(Vector2 position)
    {
        if (!IsInsideScreen(position) || ScreenSize != screenSizeAtStart) // resizing the window makes the start position invalid
        {
            Cancel();
            return;
        }
        if (Vector2.Distance(dragStart, position) < DeadZone * dpi)
        {
            StopAiming();
            RoundUI.I.DrawDrag(dragStart, position, 0);
            return;
        }

        if (!isAiming)
        {
            isAiming = true;
            isDragToLeft = position.X < dragStart.X;
            controller.BeginAim();
        }

        position.X = isDragToLeft ? MathF.Min(position.X, dragStart.X) : MathF.Max(position.X, dragStart.X);          // keeps the drag on its side of the start
        pull = (Vector2.Distance(dragStart, position) / (FullPull * ScreenSize.Y)).Saturate();
        controller.PullAim(GetArrowAngle(position - dragStart) / 180, pull);
        RoundUI.I.DrawDrag(dragStart, position, pull);
    }

    /// <summary>Returns the arrow's angle in degrees: 0 is straight down, 180 is straight up.</summary>
    /// <param name="drag">Vector from the start of the drag to the finger.</param>
    private float GetArrowAngle(Vector2 drag)
    {
        float length = drag.Length();
        if (length < 1e-15f) return 0;
        float up = isDragToLeft == isOpponentOnRight ? 1 : -1;
        return MathF.Acos((drag.Y * up / length).Clamp(-1, 1)).ToDegrees();
    }

    /// <summary>Stops aiming without ending the drag. Called when the finger has returned to the start.</summary>
    private void StopAiming()
    {
        if (!isAiming) return;
        isAiming = false;
        controller.EndAim(shoot: false);
        RoundUI.I.ClearAimDots();
    }

    /// <summary>Ends the drag.</summary>
    /// <param name="shoot">Whether to shoot if the bow is drawn far enough.</param>
    private void Release(bool shoot)
    {
        hasAskedForArrow = false;
        if (!isDragging) return;
        isDragging = false;
        if (isAiming)
        {
            isAiming = false;
            controller.EndAim(shoot && MathUtils.IsAboveMinPower(pull));
        }
        RoundUI.I.HideAim();
    }

    private bool IsInsideScreen(Vector2 position)
    {
        float margin = BorderMargin * dpi;
        return position.X > margin && position.Y > margin && position.X < ScreenSize.X - margin && position.Y < ScreenSize.Y - margin;
    }
}
