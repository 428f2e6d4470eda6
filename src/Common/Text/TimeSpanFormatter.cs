namespace Morvek.Common;

public static class TimeSpanFormatter
{
    public static bool IsZero(this TimeSpan span) => span == TimeSpan.Zero;

    public static string ToShortText(this TimeSpan span) => $"({span.Days} {span.Hours}:{span.Minutes}:{span.Seconds})";

    /// <param name="span">The time to round.</param>
    /// <param name="step">In seconds. What lies half-way goes to the even multiple.</param>
    public static TimeSpan RoundToStep(this TimeSpan span, double step) => TimeSpan.FromSeconds(Math.Round(span.TotalSeconds / step) * step);

    /// <summary>Days, hours, minutes and seconds of two digits each: 01 02:03:04.</summary>
    public static string Format(this TimeSpan span, double step) => ToText(span.RoundToStep(step));

    /// <summary>Never more than the maximum.</summary>
    public static string Format(this TimeSpan span, double step, TimeSpan maximum) => span > maximum ? ToText(maximum) : span.Format(step);

    private static string ToText(TimeSpan span) => span.ToString(@"dd\ hh\:mm\:ss");
}
