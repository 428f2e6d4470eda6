using System.Globalization;

namespace Kelthorn.App;

/// <summary>
/// A stretch of dates that comes back each year, in the device's time zone; it may go over New Year. What is written in settings is one of its runs, all others are moved by
/// whole years.
/// </summary>
/// <param name="End">No longer belongs to it. At most a year after the start.</param>
public readonly record struct YearlyDates(DateTime Start, DateTime End)
{
    public bool IsPossible => Start < End && End <= Start.AddYears(1);

    /// <summary>From texts such as 20/10/2026 00:00; null for what can't be read or isn't possible.</summary>
    public static YearlyDates? Read(string start, string end) =>
        TryRead(start, out var from) && TryRead(end, out var until) && new YearlyDates(from, until) is { IsPossible: true } dates ? dates : null;

    /// <summary>It runs at that time, in whatever year.</summary>
    public bool Contains(DateTime time) => time < At(time).End;

    /// <summary>The run that began last before that time; it may be over.</summary>
    public YearlyDates At(DateTime time)
    {
        int years = time.Year - Start.Year;
        return Start.AddYears(years) > time && time.Year > DateTime.MinValue.Year ? Move(years - 1) : Move(years);
    }

    private YearlyDates Move(int years) => new(Start.AddYears(years), End.AddYears(years));

    private static bool TryRead(string text, out DateTime date) => DateTime.TryParseExact(text, "d/M/yyyy HH:mm", CultureInfo.InvariantCulture, DateTimeStyles.None, out date);
}
