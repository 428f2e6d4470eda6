using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>Two fingers that the mouse wheel moves: apart when it is turned towards the player.</summary>
internal sealed class WheelPinch
{
    private const float StartDistance = 2, PerStep = 0.2f, MinDistance = 0.1f;   // inches
    private const double GestureTimeout = 0.3;                                   // seconds without a turn end the gesture

    private double lastTurn;
    private float distance;

    public void Step(Input input, Action<float>? began, Action<float>? changed, Action? ended)
    {
        double now = Time.UnscaledNow;
        if (input.Wheel.Y != 0 && input.Touches.Count == 0 && !TouchInput.IsOverUI(input.MousePosition))
        {
            if (distance == 0) began.Raise(distance = StartDistance);
            distance = MathF.Max(MinDistance, distance - input.Wheel.Y * PerStep);
            changed.Raise(distance);
            lastTurn = now;
        }
        else if (distance != 0 && now - lastTurn > GestureTimeout)
        {
            distance = 0;
            ended.Raise();
        }
    }
}
