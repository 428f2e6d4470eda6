using System.Globalization;

namespace Kelthorn.App;

/// <summary>A date range that recurs every year, such as a season. It can span New Year. All times are in the player's time zone.</summary>
/// <param name="Start">Start of any one occurrence. The others start whole years earlier or later.</param>
/// <param name="End">End of the same occurrence, exclusive. At most one year after the start.</param>
public readonly record struct YearlyDates(DateTime Start, DateTime End)
{
    public bool IsValid => Start < End && End <= Start.AddYears(1);

    /// <summary>
    /// Parses a date range from strings such as "20/10/2026 00:00". Returns null if a string can't be parsed or the range is invalid.
    /// </summary>
    public static YearlyDates? Parse(string start, string end) =>
        TryParseDate(start, out var from) && TryParseDate(end, out var until) && new YearlyDates(from, until) is { IsValid: true } dates ? dates : null;

    /// <summary>Returns whether the given time falls within the date range of any year.</summary>
    public bool Contains(DateTime time) => time < GetOccurrence(time).End;

    /// <summary>Returns the most recent occurrence that started at or before the given time. It may already have ended.</summary>
    public YearlyDates GetOccurrence(DateTime time)
    {
        int years = time.Year - Start.Year;
        return Start.AddYears(years) > time && time.Year > DateTime.MinValue.Year ? Move(years - 1) : Move(years);
    }

    private YearlyDates Move(int years) => new(Start.AddYears(years), End.AddYears(years));

    private static bool TryParseDate(string text, out DateTime date) =>
        DateTime.TryParseExact(text, "d/M/yyyy HH:mm", CultureInfo.InvariantCulture, DateTimeStyles.None, out date);
}
