namespace Morvek.Common;

public static class TimeSpanFormatter
{
    public static bool IsZero(this TimeSpan span) => span == TimeSpan.Zero;

    public static string ToShortText(this TimeSpan span) => $"({span.Days} {span.Hours}:{span.Minutes}:{span.Seconds})";

    /// <summary>
    /// Rounds a duration to the nearest multiple of a step. Values halfway between two multiples are rounded to the even one.
    /// </summary>
    /// <param name="span">The duration to round.</param>
    /// <param name="step">Length of the step, in seconds.</param>
    public static TimeSpan RoundToStep(this TimeSpan span, double step) => TimeSpan.FromSeconds(Math.Round(span.TotalSeconds / step) * step);

    /// <summary>Formats a duration as days, hours, minutes and seconds with two digits each, such as 01 02:03:04.</summary>
    /// <param name="span">The duration to format.</param>
    /// <param name="step">Step to which the duration is rounded first, in seconds.</param>
    public static string Format(this TimeSpan span, double step) => ToText(span.RoundToStep(step));

    /// <summary>Formats a duration like <see cref="Format(TimeSpan, double)"/>, but never shows more than the maximum.</summary>
    public static string Format(this TimeSpan span, double step, TimeSpan maximum) => span > maximum ? ToText(maximum) : span.Format(step);

    private static string ToText(TimeSpan span) => span.ToString(@"dd\ hh\:mm\:ss");
}
