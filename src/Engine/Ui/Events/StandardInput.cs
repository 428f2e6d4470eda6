using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>Mouse, fingers and keyboard: arrows move the selection, Enter and Space confirm, Escape goes back.</summary>
public sealed class StandardInput : InputModule
{
    private const double FirstRepeat = 0.4, Repeat = 0.1;
    private Vector2 held;
    private double next;

    public override void Process()
    {
        if (!SendUpdateSelected() && CanNavigate)
        {
            Navigate();
            var input = Stage.Input;
            if (input.WentDown(KeyCode.Enter) || input.WentDown(KeyCode.KeypadEnter) || input.WentDown(KeyCode.Space)) SendSubmit();
            if (input.WentDown(KeyCode.Escape)) SendCancel();
        }
        ProcessPointer();
    }

    private void Navigate()
    {
        var direction = new Vector2(Held(KeyCode.Right) - Held(KeyCode.Left), Held(KeyCode.Up) - Held(KeyCode.Down));
        double now = Stage.Clock.UnscaledNow;
        bool isNew = direction != held;
        held = direction;
        if (direction == Vector2.Zero || (!isNew && now < next)) return;
        next = now + (isNew ? FirstRepeat : Repeat);
        SendMove(direction);
    }

    private int Held(KeyCode key) => Stage.Input.IsHeld(key) ? 1 : 0;
}
