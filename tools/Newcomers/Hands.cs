using System.Numerics;
using Kelthorn.Engine;

namespace Kelthorn.Tools.Newcomers;

/// <summary>What the newcomer does with mouse, keyboard and game pad; time passes meanwhile.</summary>
internal sealed class Hands(Action<double, InputEvent[]> pass)
{
    private const double Press = 0.08, Step = 0.02;
    private const int StickX = 0, StickY = 1, Trigger = 5, ButtonA = 0, ButtonB = 1, ButtonX = 2;

    public Device Device { get; set; }

    /// <summary>Whether the pointer would find it, or what lies on it.</summary>
    public static bool CanClick(RectTransform rect) => EventSystem.Current.FindFirst(Canvas.MiddleOf(rect)) is { } hit && hit.Object.Transform.IsBelow(rect);

    public void Click(RectTransform rect) => Click(Canvas.MiddleOf(rect));

    public void Click(Vector2 at)
    {
        pass(Press, [new InputEvent.PointerMoved(at)]);
        pass(Press, [new InputEvent.MouseButton(0, true, at)]);
        pass(Press, [new InputEvent.MouseButton(0, false, at)]);
    }

    public void Drag(Vector2 from, Vector2 to, double hold = 0.1)
    {
        const int steps = 15;
        pass(Press, [new InputEvent.PointerMoved(from)]);
        pass(Press, [new InputEvent.MouseButton(0, true, from)]);
        for (int i = 1; i <= steps; i++) pass(Step, [new InputEvent.PointerMoved(Vector2.Lerp(from, to, i / (float)steps))]);
        pass(hold, []);
        pass(Press, [new InputEvent.MouseButton(0, false, to), new InputEvent.PointerMoved(to + Vector2.One)]);       // a hand never stands still
    }

    public void Type(string text) => pass(Press, [new InputEvent.Text(text)]);

    /// <summary>Moves the focus.</summary>
    public void Move(KeyCode direction)
    {
        if (Device == Device.Keys) Key(direction);
        else
        {
            bool isAcross = direction is KeyCode.Left or KeyCode.Right;
            pass(Press, [new InputEvent.PadAxis(0, isAcross ? StickX : StickY, direction is KeyCode.Right or KeyCode.Down ? 1 : -1)]);
            pass(Press, [new InputEvent.PadAxis(0, isAcross ? StickX : StickY, 0)]);
        }
    }

    public void Confirm()
    {
        if (Device == Device.Pad) Button(ButtonA);
        else Key(KeyCode.Enter);
    }

    public void GoBack()
    {
        if (Device == Device.Pad) Button(ButtonB);
        else Key(KeyCode.Escape);
    }

    public void Key(KeyCode key)
    {
        pass(Press, [new InputEvent.Key(key, true)]);
        pass(Press, [new InputEvent.Key(key, false)]);
    }

    /// <summary>Points the stick where the arrow shall fly, draws the string with a trigger, and lets go.</summary>
    public void Shoot(float angle, float pull, double hold)
    {
        pass(Press, [new InputEvent.PadAxis(0, StickX, MathF.Cos(angle)), new InputEvent.PadAxis(0, StickY, -MathF.Sin(angle)), new InputEvent.PadAxis(0, Trigger, pull)]);
        pass(hold, []);
        Button(ButtonX);
        pass(Press, [new InputEvent.PadAxis(0, StickX, 0), new InputEvent.PadAxis(0, StickY, 0), new InputEvent.PadAxis(0, Trigger, 0)]);
    }

    private void Button(int button)
    {
        pass(Press, [new InputEvent.PadButton(0, button, true)]);
        pass(Press, [new InputEvent.PadButton(0, button, false)]);
    }
}

internal enum Device
{
    Mouse,
    Keys,
    Pad,
}
