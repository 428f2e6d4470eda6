using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>Shows a timer in the <see cref="Label"/> on the same object. The timer counts up, or down until it reaches 0.</summary>
public sealed class UITimerCounter : UIScript
{
    private const string ClockFormat = "{0:D2}:{1:D2}:{2:D2}";

    /// <summary>Times of at least this many days are shown in days rather than in hours, minutes and seconds.</summary>
    private const int MinDays = 2;

    private DateTime startTime;
    private TimeSpan initialTime;
    private bool countsUp;
    private Action? onEnd;

    /// <summary>Format string for times shorter than two days: {0} is replaced by hours, {1} by minutes and {2} by seconds.</summary>
    public string Format { get; init; } = ClockFormat;

    /// <summary>
    /// Formats a remaining time as hours, minutes and seconds, or as days if it is at least two days. Seconds are rounded up, so 0 only
    /// appears when the time is up.
    /// </summary>
    public static string Describe(TimeSpan timeLeft) => Write(ClockFormat, TimeSpan.FromSeconds(Math.Ceiling(timeLeft.TotalSeconds)));

    /// <summary>Starts the timer, or restarts it with a new time.</summary>
    /// <param name="initialTime">Time remaining, or time already elapsed if the timer counts up.</param>
    /// <param name="onEnd">Called once when the countdown ends.</param>
    /// <param name="countUp">Whether the timer counts up rather than down.</param>
    public void StartTimer(TimeSpan initialTime, Action? onEnd = null, bool countUp = false)
    {
        startTime = TimeManager.UtcNow;
        this.initialTime = initialTime;
        this.onEnd = onEnd;
        countsUp = countUp;
        Show();
    }

    protected override void OnFrame() => Show();

    private void Show()
    {
        startTime = TimeManager.ClampToNow(startTime);
        var passed = TimeManager.UtcNow - startTime;
        var time = countsUp ? initialTime + passed : initialTime - passed;
        bool isOver = time < TimeSpan.Zero;

        if (isOver) time = TimeSpan.Zero;
        else if (countsUp) time = TimeSpan.FromSeconds(Math.Floor(time.TotalSeconds));
        else time = TimeSpan.FromSeconds(Math.Ceiling(time.TotalSeconds));
        if (Object.Get<Label>() is { } label) label.Text = Write(Format, time);

        if (!isOver || onEnd is null) return;
        var callback = onEnd;
        onEnd = null; // before the call, because the callback may restart the timer
        callback();
    }

    private static string Write(string format, TimeSpan time) => time.Days >= MinDays
        ? Localization.Get("lbl_days").Replace("{0}", $"{time.Days}")
        : string.Format(format, (int)time.TotalHours, time.Minutes, time.Seconds);
}
