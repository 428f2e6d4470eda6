using System.Globalization;
using Kelthorn.Engine;

namespace Morvek.Common;

/// <summary>Numbers as the screens show them: as the player's language writes them, but with a thin space between groups of digits.</summary>
public static class NumberFormatHelper
{
    private static CultureInfo? culture;
    private static NumberFormatInfo? wholeNumbers;

    public static string Format(long value)
    {
        // Counters on the screen ask in every frame.
        if (wholeNumbers is null || culture != Typefaces.Culture) (culture, wholeNumbers) = (Typefaces.Culture, MakeFormat(0));
        return value.ToString("n", wholeNumbers);
    }

    public static string Format(int value) => Format((long)value);

    public static string Format(short value) => Format((long)value);

    /// <summary>With exactly the decimals that the value has: 1234.50 keeps its zero.</summary>
    public static string Format(decimal value) => value.ToString("n", MakeFormat(value.Scale));

    public static string Format(double value) => Format((decimal)value);

    public static string Format(float value) => Format((decimal)value);

    /// <summary>Some languages put a blank before the sign, or the sign first.</summary>
    public static string Percent(decimal value) => (value / 100).ToString("p", MakeFormat(value.Scale));

    private static NumberFormatInfo MakeFormat(int decimals)
    {
        var format = (NumberFormatInfo)Typefaces.Culture.NumberFormat.Clone();
        (format.NumberGroupSeparator, format.NumberDecimalDigits, format.PercentDecimalDigits) = ("\u2009", decimals, decimals);
        return format;
    }
}
