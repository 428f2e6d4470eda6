using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Aims with a finger or the mouse: from where it was put down, the way of the drag is the aim and its length the pull. The player may draw the string back,
/// away from his rival, or push the bow towards him. Letting go shoots; near the start it doesn't.
/// </summary>
/// <param name="controller">Whose archer.</param>
/// <param name="opponentSide">Where the rival stands.</param>
/// <param name="dpi">Dots in an inch of the screen.</param>
public sealed class DragAimInput(ArcherInputController controller, Side opponentSide, float dpi) : IAimInput
{
    /// <summary>Of the screen's height, for a full pull.</summary>
    public const float FullPull = 0.3f;

    /// <summary>Inches round the start within which nothing is aimed at.</summary>
    public const float DeadZone = 0.3f;

    /// <summary>Inches along the edge of the screen.</summary>
    private const float BorderMargin = 0.02f;

    private readonly bool opponentOnRight = opponentSide == Side.Right;
    private Vector2 start, startScreen;
    private Vector2? usedTouchStart;
    private float pull;
    private bool active, aiming, dragLeft, hasAsked;

    private static TouchInput Reader => GameInputManager.Touch;

    private static Vector2 Screen => Stage.Current.Screen.Size;

    public void Step()
    {
        int fingers = Stage.Current.Input.Touches.Count;
        if (fingers == 0) Cancel();                         // a pinch has taken it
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

    /// <summary>Also takes a finger that was there before the archer was ready, but not the one that has just lost its aim.</summary>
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
        (active, start, startScreen, usedTouchStart) = (true, touch.StartPosition, Screen, null);
        RoundUI.I.ShowDragStart(start);
    }

    private void Drag(Vector2 at)
    {
        if (!IsInsideScreen(at) || Screen != startScreen)          // in a window of another size the start lies elsewhere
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
            (aiming, dragLeft) = (true, at.X < start.X);
            controller.BeginAim();
        }
        at.X = dragLeft ? MathF.Min(at.X, start.X) : MathF.Max(at.X, start.X);          // it can't change sides
        pull = (Vector2.Distance(start, at) / (FullPull * Screen.Y)).Saturate();
        controller.PullAim(AngleOf(at - start) / 180, pull);
        RoundUI.I.DrawDrag(start, at, pull);
    }

    /// <summary>Degrees from straight down, as the arrow would point.</summary>
    private float AngleOf(Vector2 way)
    {
        float length = way.Length();
        if (length < 1e-15f) return 0;
        float up = dragLeft == opponentOnRight ? 1 : -1;
        return MathF.Acos((way.Y * up / length).Clamp(-1, 1)).ToDegrees();
    }

    private void Withdraw()
    {
        if (!aiming) return;
        aiming = false;
        controller.EndAim(shoot: false);
        RoundUI.I.ClearAimDots();
    }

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
