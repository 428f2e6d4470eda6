using System.Globalization;
using Kelthorn.Engine;

namespace Morvek.Common;

/// <summary>Formats numbers for the player's language, but always separates digit groups with a thin space.</summary>
public static class NumberFormatHelper
{
    private static CultureInfo? cachedCulture;
    private static NumberFormatInfo? cachedFormat;

    public static string Format(long value)
    {
        // The format is cached, because on-screen counters call this every frame.
        if (cachedFormat is null || cachedCulture != Typefaces.Culture)
        {
            cachedCulture = Typefaces.Culture;
            cachedFormat = MakeFormat(0);
        }
        return value.ToString("n", cachedFormat);
    }

    public static string Format(int value) => Format((long)value);

    public static string Format(short value) => Format((long)value);

    /// <summary>Formats a number with all its decimal places, including trailing zeros: 1234.50 keeps its zero.</summary>
    public static string Format(decimal value) => value.ToString("n", MakeFormat(value.Scale));

    public static string Format(double value) => Format((decimal)value);

    public static string Format(float value) => Format((decimal)value);

    /// <summary>Formats a percentage, where 50 means 50%. The position of the percent sign depends on the player's language.</summary>
    public static string Percent(decimal value) => (value / 100).ToString("p", MakeFormat(value.Scale));

    private static NumberFormatInfo MakeFormat(int decimals)
    {
        var format = (NumberFormatInfo)Typefaces.Culture.NumberFormat.Clone();
        format.NumberGroupSeparator = "\u2009";
        format.NumberDecimalDigits = decimals;
        format.PercentDecimalDigits = decimals;
        return format;
    }
}
