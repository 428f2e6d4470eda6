using System.Collections;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Briefly shows the points lost in a hit instead of the remaining health or shield points.</summary>
public sealed class DamageDisplay : Script
{
    /// <summary>Time after a hit during which further hits are added to the same number, in seconds.</summary>
    private const float GatheringTime = 1;

    /// <summary>Opacity that the lost points lose per second while they fade out.</summary>
    private const float LeaveRate = 2;

    /// <summary>Opacity that the remaining points gain per second while they fade in.</summary>
    private const float ReturnRate = 5;

    private Routine? display;
    private float lastNew = float.MinValue;
    private int total;

    /// <summary>Label for the lost points.</summary>
    public required Label Text { get; init; }

    /// <summary>Label for the remaining points. Hidden while the lost points are visible.</summary>
    public required Label Value { get; init; }

    /// <summary>Shows the points lost in a hit. Several hits within a second are added up.</summary>
    /// <param name="amount">Number of lost points.</param>
    /// <param name="hold">How long the lost points are shown before they fade out, in seconds.</param>
    public void Show(int amount, float hold)
    {
        if (Time.Now - lastNew > GatheringTime)
        {
            total = 0;
            lastNew = Time.Now;
        }
        total += amount;
        Text.Text = $"−{NumberFormatHelper.Format(total)}";

        display?.Stop();
        display = StartRoutine(Display(hold));
    }

    private IEnumerator Display(float hold)
    {
        Text.Alpha = 1;
        Value.Alpha = 0;
        yield return Wait.Seconds(hold);

        for (float alpha = 1; alpha > 0; alpha -= LeaveRate * Time.Delta)
        {
            Text.Alpha = alpha;
            yield return null;
        }
        Text.Alpha = 0;

        for (float alpha = 0; alpha < 1; alpha += ReturnRate * Time.Delta)
        {
            Value.Alpha = alpha;
            yield return null;
        }
        Value.Alpha = 1;
    }
}
