using System.Collections;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Briefly shows the points lost in a hit instead of the remaining health or shield points.</summary>
public sealed class DamageDisplay : Script
{
    /// <summary>Time after the first hit during which the damage of further hits is added to the displayed number, in seconds.</summary>
    private const float MergeTime = 1;

    /// <summary>How quickly the lost points fade out, in opacity per second.</summary>
    private const float FadeOutRate = 2;

    /// <summary>How quickly the remaining points fade back in, in opacity per second.</summary>
    private const float FadeInRate = 5;

    private Routine? display;
    private float firstHitTime = float.MinValue;
    private int lostPoints;

    /// <summary>Label for the lost points.</summary>
    public required Label LossLabel { get; init; }

    /// <summary>Label for the remaining points. Hidden while the lost points are visible.</summary>
    public required Label PointsLabel { get; init; }

    /// <summary>Shows the points lost in a hit. Several hits within a second are added up.</summary>
    /// <param name="amount">Number of lost points.</param>
    /// <param name="holdTime">How long the lost points are shown before they fade out, in seconds.</param>
    public void Show(int amount, float holdTime)
    {
        if (Time.Now - firstHitTime > MergeTime)
        {
            lostPoints = 0;
            firstHitTime = Time.Now;
        }
        lostPoints += amount;
        LossLabel.Text = $"−{NumberFormatHelper.Format(lostPoints)}";

        display?.Stop();
        display = StartRoutine(Display(holdTime));
    }

    private IEnumerator Display(float holdTime)
    {
        LossLabel.Alpha = 1;
        PointsLabel.Alpha = 0;
        yield return Wait.Seconds(holdTime);

        for (float alpha = 1; alpha > 0; alpha -= FadeOutRate * Time.Delta)
        {
            LossLabel.Alpha = alpha;
            yield return null;
        }
        LossLabel.Alpha = 0;

        for (float alpha = 0; alpha < 1; alpha += FadeInRate * Time.Delta)
        {
            PointsLabel.Alpha = alpha;
            yield return null;
        }
        PointsLabel.Alpha = 1;
    }
}
