using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>Shows "so many of so many" on the <see cref="PaperBar"/> of the same object.</summary>
public sealed class ProgressBarUiComponent : UIScript
{
    private const float CountSeconds = 0.5f;

    private Tween? counting;

    private PaperBar Bar => field ??= Object.Get<PaperBar>()!;

    /// <summary>More than the total, or any of nothing, is full.</summary>
    public void SetProgress(float current, float total)
    {
        counting?.Stop();
        Show(current, total);
    }

    /// <param name="enough">The strip's colour once the total is reached.</param>
    /// <param name="notEnough">Its colour until then.</param>
    public void SetProgressWithColors(float current, float total, SKColor enough, SKColor notEnough)
    {
        SetProgress(current, total);
        Bar.Strip = current >= total ? enough : notEnough;
    }

    /// <summary>Counts in whole numbers.</summary>
    public void AnimateProgress(int from, int to, int total)
    {
        counting?.Stop();
        counting = this.Tween(0, 1, CountSeconds, way => Show(from + (int)((to - from) * (double)way), total), Ease.Linear);
    }

    private void Show(float current, float total)
    {
        if (current < 0)
            GameLogger.LogWarning($"Progress bar invalid argument values. Current value: {current}, total value: {total}.", LogChannel.Debug);
        Bar.Part = current > total ? 1 : current <= 0 ? 0 : current / total;
        Bar.Text = $"{NumberFormatHelper.Format(current)} / {NumberFormatHelper.Format(total)}";
    }
}
