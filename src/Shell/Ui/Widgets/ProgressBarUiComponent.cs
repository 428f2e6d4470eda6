using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>Controls the <see cref="PaperBar"/> on the same object. Sets its filled fraction, and a text such as "3 / 10".</summary>
public sealed class ProgressBarUiComponent : UIScript
{
    private const float CountSeconds = 0.5f;

    private Tween? progressTween;

    private PaperBar Bar => field ??= Object.Get<PaperBar>()!;

    /// <summary>Sets the progress without an animation. The bar is full if the current value exceeds the total.</summary>
    public void SetProgress(float current, float total)
    {
        progressTween?.Stop();
        Show(current, total);
    }

    /// <summary>Sets the progress without an animation. The colour of the bar depends on whether the total has been reached.</summary>
    /// <param name="current">Current value.</param>
    /// <param name="total">Value at which the bar is full.</param>
    /// <param name="enough">Colour of the bar once the total has been reached.</param>
    /// <param name="notEnough">Colour of the bar while the total hasn't been reached.</param>
    public void SetProgressWithColors(float current, float total, SKColor enough, SKColor notEnough)
    {
        SetProgress(current, total);
        Bar.StripColor = current >= total ? enough : notEnough;
    }

    /// <summary>Animates the current value from one number to another, showing only whole numbers.</summary>
    public void AnimateProgress(int from, int to, int total)
    {
        progressTween?.Stop();
        progressTween = this.Tween(0, 1, CountSeconds, progress => Show(from + (int)((to - from) * (double)progress), total), Ease.Linear);
    }

    private void Show(float current, float total)
    {
        if (current < 0)
            GameLogger.LogWarning($"Progress bar invalid argument values. Current value: {current}, total value: {total}.", LogChannel.Debug);

        if (current > total) Bar.Fraction = 1;
        else if (current <= 0) Bar.Fraction = 0;
        else Bar.Fraction = current / total;
        Bar.Text = $"{NumberFormatHelper.Format(current)} / {NumberFormatHelper.Format(total)}";
    }
}
