using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Aims by dragging with a finger or the mouse. The direction of the drag sets the aim, and its length draws the bow. Players can drag away
/// from the opponent, as if pulling the bowstring, or towards them. Letting go shoots, unless the drag is very short.
/// </summary>
/// <param name="controller">Controller of the player's archer.</param>
/// <param name="opponentSide">Side on which the opponent stands.</param>
/// <param name="dpi">Pixels per inch of the screen.</param>
public sealed class DragAimInput(ArcherInputController controller, Side opponentSide, float dpi) : IAimInput
{
    /// <summary>Length of a drag that fully draws the bow, as a fraction of the screen height.</summary>
    public const float FullPull = 0.3f;

    /// <summary>Minimum length of a drag for aiming, in inches.</summary>
    public const float DeadZone = 0.3f;

    /// <summary>Width of the border around the screen that can't be used for aiming, in inches.</summary>
    private const float BorderMargin = 0.02f;

    private readonly bool opponentOnRight = opponentSide == Side.Right;
    private Vector2 start;

    /// <summary>Size of the screen when the drag began, in pixels.</summary>
    private Vector2 startScreen;

    /// <summary>Start position of a touch whose drag was cancelled. That touch can't start another drag.</summary>
    private Vector2? usedTouchStart;
    private float pull;

    /// <summary>Whether a drag is in progress. The player only starts to aim once it is long enough.</summary>
    private bool active;
    private bool aiming;

    /// <summary>Whether the player is dragging to the left.</summary>
    private bool dragLeft;

    /// <summary>Whether the player has already been asked to choose another arrow during this touch.</summary>
    private bool hasAsked;

    private static TouchInput Reader => GameInputManager.Touch;

    private static Vector2 Screen => Stage.Current.Screen.Size;

    public void Step()
    {
        int fingers = Stage.Current.Input.Touches.Count;
        if (fingers == 0) Cancel();                         // needed if the drag has turned into a pinch
        if (fingers != 1 || Reader.Mode == TouchMode.Scale || !GameInputManager.IsEnabled) return;

        var touch = Reader.Current;
        if (touch.Phase is TouchPhase.Ended or TouchPhase.Canceled)
        {
            Release(shoot: touch.Phase == TouchPhase.Ended);
            return;
        }
        if (!active) TouchDown(touch);
        if (active) Drag(touch.Position);
    }

    public void Cancel()
    {
        if (active) usedTouchStart = start;
        Release(shoot: false);
    }

    /// <summary>
    /// Starts a drag, even if the finger was already down before the archer was ready. Ignores a touch whose drag was cancelled.
    /// </summary>
    private void TouchDown(TouchData touch)
    {
        bool isSpent = touch.StartPosition == usedTouchStart && touch.Phase != TouchPhase.Began;
        if (isSpent || !IsInsideScreen(touch.Position) || TouchInput.IsOverUI(touch.StartPosition)) return;
        if (RoundUI.I.CurrentArcher is not { } archer) return;

        if (!archer.HasArrows(archer.CurrentArrowhead))
        {
            if (hasAsked || Vector2.Distance(touch.StartPosition, touch.Position) < DeadZone * dpi) return;
            hasAsked = true;
            RoundUI.I.AskForArrow();
            return;
        }

        active = true;
        start = touch.StartPosition;
        startScreen = Screen;
        usedTouchStart = null;
        RoundUI.I.ShowDragStart(start);
    }

    private void Drag(Vector2 at)
    {
        if (!IsInsideScreen(at) || Screen != startScreen)          // resizing the window makes the start position invalid
        {
            Cancel();
            return;
        }
        if (Vector2.Distance(start, at) < DeadZone * dpi)
        {
            Withdraw();
            RoundUI.I.DrawDrag(start, at, 0);
            return;
        }

        if (!aiming)
        {
            aiming = true;
            dragLeft = at.X < start.X;
            controller.BeginAim();
        }

        at.X = dragLeft ? MathF.Min(at.X, start.X) : MathF.Max(at.X, start.X);          // the drag stays on its side of the start
        pull = (Vector2.Distance(start, at) / (FullPull * Screen.Y)).Saturate();
        controller.PullAim(AngleOf(at - start) / 180, pull);
        RoundUI.I.DrawDrag(start, at, pull);
    }

    /// <summary>Returns the arrow's angle in degrees: 0 is straight down, 180 is straight up.</summary>
    /// <param name="way">Vector from the start of the drag to the finger.</param>
    private float AngleOf(Vector2 way)
    {
        float length = way.Length();
        if (length < 1e-15f) return 0;
        float up = dragLeft == opponentOnRight ? 1 : -1;
        return MathF.Acos((way.Y * up / length).Clamp(-1, 1)).ToDegrees();
    }

    /// <summary>Stops aiming, but continues the drag. Called when the finger has returned to the start.</summary>
    private void Withdraw()
    {
        if (!aiming) return;
        aiming = false;
        controller.EndAim(shoot: false);
        RoundUI.I.ClearAimDots();
    }

    /// <summary>Ends the drag.</summary>
    /// <param name="shoot">Whether to shoot if the bow is drawn far enough.</param>
    private void Release(bool shoot)
    {
        hasAsked = false;
        if (!active) return;
        active = false;
        if (aiming)
        {
            aiming = false;
            controller.EndAim(shoot && MathUtils.IsAboveMinPower(pull));
        }
        RoundUI.I.HideAim();
    }

    private bool IsInsideScreen(Vector2 at)
    {
        float margin = BorderMargin * dpi;
        return at.X > margin && at.Y > margin && at.X < Screen.X - margin && at.Y < Screen.Y - margin;
    }
}
