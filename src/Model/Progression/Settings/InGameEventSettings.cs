using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.App;
using Kelthorn.Content;

namespace Kelthorn.Progression;

/// <summary>Seasonal events, which recur every year, and the themes that the game uses during them.</summary>
public sealed record InGameEventSettings : SettingsRecord, IValidatable
{
    /// <summary>All seasonal themes. The first one is used between events.</summary>
    [JsonPropertyName("environments"), MinLength(1)] public required IReadOnlyList<EnvironmentConfig> Environments { get; init; }

    /// <summary>All events. If two events overlap, the first one applies.</summary>
    [JsonPropertyName("events")] public required IReadOnlyList<InGameEventConfig> Events { get; init; }

    public IEnumerable<(string Property, string Problem)> Validate()
    {
        foreach (string id in Environments.CountBy(static look => look.Id).Where(static ids => ids.Value > 1).Select(static ids => ids.Key))
            yield return (nameof(Environments), $"{id} appears more than once");

        foreach (var seasonalEvent in Events)
        {
            if (Environments.All(look => look.Id != seasonalEvent.EnvironmentName))
                yield return (nameof(Events), $"{seasonalEvent.NameEvent} uses an unknown environment, {seasonalEvent.EnvironmentName}");
            if (seasonalEvent.Dates is null)
                yield return (nameof(Events), $"{seasonalEvent.NameEvent} has invalid dates, or dates more than a year apart");
        }
    }
}

/// <summary>A seasonal event that takes place every year.</summary>
public sealed record InGameEventConfig
{
    [JsonPropertyName("nameEvent")] public required string NameEvent { get; init; }

    /// <summary><see cref="EnvironmentConfig.Id"/> of the theme that the game uses during the event.</summary>
    [JsonPropertyName("environmentName")] public required string EnvironmentName { get; init; }

    /// <summary>Start of the event, in the format "20/10/2026 00:00". The event recurs on the same date every year.</summary>
    [JsonPropertyName("eventStartDateTime")] public required string EventStartDateTime { get; init; }

    /// <summary>End of the event, in the same format as <see cref="EventStartDateTime"/>. At most one year after the start.</summary>
    [JsonPropertyName("eventEndDateTime")] public required string EventEndDateTime { get; init; }

    /// <summary>The parsed date range, or null if the dates are invalid. An event with invalid dates never takes place.</summary>
    [JsonIgnore] public YearlyDates? Dates => YearlyDates.Parse(EventStartDateTime, EventEndDateTime);
}
