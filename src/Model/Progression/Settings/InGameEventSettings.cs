using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.App;
using Kelthorn.Content;

namespace Kelthorn.Progression;

/// <summary>The seasonal events of a year, and how the game looks during them.</summary>
public sealed record InGameEventSettings : SettingsRecord, IValidatable
{
    /// <summary>All looks of the game. The first one is used between events.</summary>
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

    /// <summary>ID of the game's look during the event: <see cref="EnvironmentConfig.Id"/>.</summary>
    [JsonPropertyName("environmentName")] public required string EnvironmentName { get; init; }

    /// <summary>Start of the event in any year, in the format 20/10/2026 00:00.</summary>
    [JsonPropertyName("eventStartDateTime")] public required string EventStartDateTime { get; init; }

    /// <summary>End of the event, in the same format. At most a year after the start.</summary>
    [JsonPropertyName("eventEndDateTime")] public required string EventEndDateTime { get; init; }

    /// <summary>Start and end of the event, or null if they are invalid. Such an event never takes place.</summary>
    [JsonIgnore] public YearlyDates? Dates => YearlyDates.Parse(EventStartDateTime, EventEndDateTime);
}
