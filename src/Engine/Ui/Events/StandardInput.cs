using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>
/// Default input module for mouse, touch and keyboard. Arrow keys move the selection, Enter and Space confirm, and Escape goes back.
/// </summary>
public sealed class StandardInput : InputModule
{
    /// <summary>Time before a held arrow key starts repeating, in seconds.</summary>
    private const double RepeatDelay = 0.4;

    /// <summary>Time between repeats of a held arrow key, in seconds.</summary>
    private const double RepeatInterval = 0.1;

    private Vector2 heldDirection;
    private double nextRepeatTime;

    public override void Process()
    {
        if (!SendUpdateSelected() && CanNavigate)
        {
            Navigate();
            var input = Stage.Input;
            bool isConfirmed = input.WentDown(KeyCode.Enter) || input.WentDown(KeyCode.KeypadEnter) || input.WentDown(KeyCode.Space);
            if (isConfirmed) SendSubmit();
            if (input.WentDown(KeyCode.Escape)) SendCancel();
        }
        ProcessPointer();
    }

    private void Navigate()
    {
        var direction = new Vector2(Held(KeyCode.Right) - Held(KeyCode.Left), Held(KeyCode.Up) - Held(KeyCode.Down));
        double now = Stage.Clock.UnscaledNow;
        bool isNew = direction != heldDirection;

        heldDirection = direction;
        if (direction == Vector2.Zero || (!isNew && now < nextRepeatTime)) return;
        nextRepeatTime = now + (isNew ? RepeatDelay : RepeatInterval);
        SendMove(direction);
    }

    private int Held(KeyCode key) => Stage.Input.IsHeld(key) ? 1 : 0;
}
