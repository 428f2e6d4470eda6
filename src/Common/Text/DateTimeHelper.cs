using System.Globalization;
using Kelthorn.Engine;

namespace Morvek.Common;

public static class DateTimeHelper
{
    /// <summary>For players: between the numbers stands what their language puts there.</summary>
    public static string ToFixedText(this DateTime date) => date.ToString("MM/dd/yyyy HH:mm:ss", Typefaces.Culture);

    /// <summary>A date that was never set.</summary>
    public static bool IsMinValue(this DateTime date) => date == DateTime.MinValue;

    public static DateTime ParseExact(string text, string pattern, string cultureName) =>
        ParseExact(text, pattern, CultureInfo.GetCultureInfo(cultureName, predefinedOnly: true));

    public static DateTime ParseExact(string text, string pattern, CultureInfo culture) => DateTime.ParseExact(text, pattern, culture);

    /// <summary>The start belongs to the range, the end doesn't.</summary>
    public static bool IsBetween(this DateTime time, DateTime start, DateTime end) => start <= time && time < end;

    public static DateTime FromUnixMilliseconds(long milliseconds) => DateTime.UnixEpoch.AddMilliseconds(milliseconds);
}
