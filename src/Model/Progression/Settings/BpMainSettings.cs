using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Progression;

/// <summary>The seasons of a year. Each comes back every year; what is given out here is one run of it, with the dates of its year.</summary>
public sealed record BpMainSettings : SettingsRecord
{
    /// <summary>Pages ask for the same one again and again.</summary>
    private BpSeasonSettings? last;

    /// <summary>In the order of their dates. The first whose days have come runs.</summary>
    [JsonPropertyName("_bpSettings"), MinLength(1)] public required References<BpSeasonSettings> AllSeasons { get; init; }

    public BpSeasonSettings? GetSeasonAt(DateTime time) =>
        last?.IsActiveAt(time) == true ? last : last = AllSeasons.FirstOrDefault(season => season.Dates.Contains(time))?.At(time);

    /// <summary>Null if no season begins then.</summary>
    public BpSeasonSettings? GetSeasonByStartDate(DateTime start) =>
        last?.StartDate == start ? last : last = AllSeasons.FirstOrDefault(season => season.Dates.At(start).Start == start)?.At(start);

    /// <summary>Grows with each season, over the years; -1 if none begins then.</summary>
    public int GetIndexSeason(DateTime start)
    {
        BpSeasonSettings[] seasons = [.. AllSeasons.OrderBy(static season => season.StartDate)];
        int place = Array.FindIndex(seasons, season => season.Dates.At(start).Start == start);
        return place < 0 ? -1 : (start.Year - seasons[place].StartDate.Year) * seasons.Length + place;
    }
}
