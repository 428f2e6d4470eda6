using System.Globalization;
using Kelthorn.Engine;

namespace Morvek.Common;

public static class DateTimeHelper
{
    /// <summary>
    /// Formats a date and time with the month first, such as 12/31/2025 23:59:59. The separators depend on the player's language.
    /// </summary>
    public static string ToFixedText(this DateTime date) => date.ToString("MM/dd/yyyy HH:mm:ss", Typefaces.Culture);

    /// <summary>Whether a date is <see cref="DateTime.MinValue"/>, which means that it has never been set.</summary>
    public static bool IsMinValue(this DateTime date) => date == DateTime.MinValue;

    public static DateTime ParseExact(string text, string pattern, string cultureName) =>
        ParseExact(text, pattern, CultureInfo.GetCultureInfo(cultureName, predefinedOnly: true));

    public static DateTime ParseExact(string text, string pattern, CultureInfo culture) => DateTime.ParseExact(text, pattern, culture);

    /// <summary>Whether a time lies between a start (inclusive) and an end (exclusive).</summary>
    public static bool IsBetween(this DateTime time, DateTime start, DateTime end) => start <= time && time < end;

    public static DateTime FromUnixMilliseconds(long milliseconds) => DateTime.UnixEpoch.AddMilliseconds(milliseconds);
}
