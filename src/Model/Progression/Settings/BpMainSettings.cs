using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Progression;

/// <summary>Battle pass seasons, which recur every year. The methods return a season with its dates in the requested year.</summary>
public sealed record BpMainSettings : SettingsRecord
{
    /// <summary>Most recently returned season, cached because the UI requests the same season repeatedly.</summary>
    private BpSeasonSettings? cachedSeason;

    /// <summary>All seasons of a year, in chronological order. If two seasons overlap, the first one applies.</summary>
    [JsonPropertyName("_bpSettings"), MinLength(1)] public required References<BpSeasonSettings> AllSeasons { get; init; }

    /// <summary>Returns the season that is active at the given time, or null if there is none.</summary>
    public BpSeasonSettings? GetSeasonAt(DateTime time)
    {
        if (cachedSeason?.IsActiveAt(time) != true)
            cachedSeason = AllSeasons.FirstOrDefault(season => season.Dates.Contains(time))?.GetOccurrence(time);
        return cachedSeason;
    }

    /// <summary>Returns the season that starts at exactly the given time, or null if there is none.</summary>
    public BpSeasonSettings? GetSeasonByStartDate(DateTime start)
    {
        if (cachedSeason?.StartDate != start)
            cachedSeason = AllSeasons.FirstOrDefault(season => season.Dates.GetOccurrence(start).Start == start)?.GetOccurrence(start);
        return cachedSeason;
    }

    /// <summary>
    /// Returns the index of the season that starts at exactly the given time, or -1 if there is none. Indices keep counting up across
    /// years, so a season gets a new one each time it recurs.
    /// </summary>
    public int GetIndexSeason(DateTime start)
    {
        BpSeasonSettings[] seasons = [.. AllSeasons.OrderBy(static season => season.StartDate)];
        int index = Array.FindIndex(seasons, season => season.Dates.GetOccurrence(start).Start == start);
        return index < 0 ? -1 : (start.Year - seasons[index].StartDate.Year) * seasons.Length + index;
    }
}
