using System.Collections;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>What a hit has cost, in place of the number of which it was taken.</summary>
public sealed class DamageDisplay : Script
{
    /// <summary>Hits that follow each other within so many seconds are added up.</summary>
    private const float GatheringTime = 1;

    /// <summary>Of the whole way, in a second.</summary>
    private const float LeaveRate = 2, ReturnRate = 5;

    private Routine? display;
    private float lastNew = float.MinValue;
    private int total;

    public required Label Text { get; init; }

    /// <summary>The number that it covers.</summary>
    public required Label Value { get; init; }

    /// <param name="amount">Points.</param>
    /// <param name="hold">Seconds before the value comes back.</param>
    public void Show(int amount, float hold)
    {
        if (Time.Now - lastNew > GatheringTime) (total, lastNew) = (0, Time.Now);
        total += amount;
        Text.Text = $"−{NumberFormatHelper.Format(total)}";
        display?.Stop();
        display = StartRoutine(Display(hold));
    }

    private IEnumerator Display(float hold)
    {
        (Text.Alpha, Value.Alpha) = (1, 0);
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
