using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.App;
using Kelthorn.Content;

namespace Kelthorn.Progression;

/// <summary>The events of the year, and how they dress the game.</summary>
public sealed record InGameEventSettings : SettingsRecord, IValidatable
{
    /// <summary>The first one is there whenever no event is.</summary>
    [JsonPropertyName("environments"), MinLength(1)] public required IReadOnlyList<EnvironmentConfig> Environments { get; init; }

    /// <summary>Of two at the same time the first counts.</summary>
    [JsonPropertyName("events")] public required IReadOnlyList<InGameEventConfig> Events { get; init; }

    public IEnumerable<(string Property, string Problem)> Validate()
    {
        foreach (string id in Environments.CountBy(static look => look.Id).Where(static ids => ids.Value > 1).Select(static ids => ids.Key))
            yield return (nameof(Environments), $"{id} is there twice");
        foreach (var it in Events)
        {
            if (Environments.All(look => look.Id != it.EnvironmentName)) yield return (nameof(Events), $"{it.NameEvent} has an unknown look, {it.EnvironmentName}");
            if (it.Dates is null) yield return (nameof(Events), $"{it.NameEvent} has dates that can't be read, or that don't fit into a year");
        }
    }
}

/// <summary>An event that comes back each year.</summary>
public sealed record InGameEventConfig
{
    [JsonPropertyName("nameEvent")] public required string NameEvent { get; init; }

    /// <summary>The id of its look.</summary>
    [JsonPropertyName("environmentName")] public required string EnvironmentName { get; init; }

    /// <summary>As 20/10/2026 00:00; of one of its years.</summary>
    [JsonPropertyName("eventStartDateTime")] public required string EventStartDateTime { get; init; }

    [JsonPropertyName("eventEndDateTime")] public required string EventEndDateTime { get; init; }

    /// <summary>Null if they can't be read: the event never comes.</summary>
    [JsonIgnore] public YearlyDates? Dates => YearlyDates.Read(EventStartDateTime, EventEndDateTime);
}
