using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Progression;

public sealed record BpMainSettings : SettingsRecord
{
    /// <summary>The first whose days have come runs.</summary>
    [JsonPropertyName("_bpSettings"), MinLength(1)] public required References<BpSeasonSettings> AllSeasons { get; init; }
}
