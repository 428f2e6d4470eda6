using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>Simulates a pinch with the mouse wheel. Turning the wheel towards the player moves the simulated fingers apart.</summary>
internal sealed class WheelPinch
{
    /// <summary>Distance between the simulated fingers when the pinch begins, in inches.</summary>
    private const float StartDistance = 2;

    /// <summary>Change in the distance between the simulated fingers per notch of the mouse wheel, in inches.</summary>
    private const float DistancePerStep = 0.2f;

    /// <summary>Minimum distance between the simulated fingers, in inches.</summary>
    private const float MinDistance = 0.1f;

    /// <summary>Time without wheel movement after which the pinch ends, in seconds.</summary>
    private const double GestureTimeout = 0.3;

    private double lastStepTime;

    /// <summary>Current distance between the simulated fingers, in inches. 0 if there is no pinch.</summary>
    private float distance;

    public void Step(Input input, Action<float>? onBegan, Action<float>? onChanged, Action? onEnded)
    {
        double now = Time.UnscaledNow;
        if (input.Wheel.Y != 0 && input.Touches.Count == 0 && !TouchInput.IsOverUI(input.MousePosition))
        {
            if (distance == 0)
            {
                distance = StartDistance;
                onBegan.Raise(distance);
            }

            distance = MathF.Max(MinDistance, distance - input.Wheel.Y * DistancePerStep);
            onChanged.Raise(distance);
            lastStepTime = now;
        }
        else if (distance != 0 && now - lastStepTime > GestureTimeout)
        {
            distance = 0;
            onEnded.Raise();
        }
    }
}
