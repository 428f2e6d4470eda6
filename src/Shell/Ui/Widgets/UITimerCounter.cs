using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>Lets the label on the same object run like a clock, forwards or back to zero.</summary>
public sealed class UITimerCounter : UIScript
{
    private const string Clock = "{0:D2}:{1:D2}:{2:D2}";

    /// <summary>From here on nobody counts hours.</summary>
    private const int FewestDays = 2;

    private DateTime startTime;
    private TimeSpan span;
    private bool countsUp;
    private Action? onEnd;

    /// <summary>Takes hours, minutes and seconds.</summary>
    public string Format { get; init; } = Clock;

    /// <summary>What is left: days, or as clocks say it all hours, minutes and seconds. 0 is shown when nothing is left, not before.</summary>
    public static string Describe(TimeSpan left) => Write(Clock, TimeSpan.FromSeconds(Math.Ceiling(left.TotalSeconds)));

    /// <param name="span">What is left, or what has passed already.</param>
    /// <param name="onEnd">Called once, when nothing is left.</param>
    public void StartTimer(TimeSpan span, Action? onEnd = null, bool countUp = false)
    {
        (startTime, this.span, this.onEnd, countsUp) = (TimeManager.UtcNow, span, onEnd, countUp);
        Show();
    }

    protected override void OnFrame() => Show();

    private void Show()
    {
        var passed = TimeManager.UtcNow - startTime;
        var shown = countsUp ? span + passed : span - passed;
        bool isOver = shown < TimeSpan.Zero;
        shown = isOver ? TimeSpan.Zero : TimeSpan.FromSeconds(countsUp ? Math.Floor(shown.TotalSeconds) : Math.Ceiling(shown.TotalSeconds));
        if (Object.Get<Label>() is { } label) label.Text = Write(Format, shown);
        if (!isOver || onEnd is null) return;
        var end = onEnd;
        onEnd = null;
        end();
    }

    private static string Write(string format, TimeSpan time) => time.Days >= FewestDays
        ? Localization.Get("lbl_days").Replace("{0}", $"{time.Days}")
        : string.Format(format, (int)time.TotalHours, time.Minutes, time.Seconds);
}
