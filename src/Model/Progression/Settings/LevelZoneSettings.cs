using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using SkiaSharp;

namespace Kelthorn.Progression;

/// <summary>A zone of the level map, which groups several player levels.</summary>
public sealed record LevelZoneSettings : SettingsRecord
{
    [JsonPropertyName("_Color")] public required SKColor Color { get; init; }
    [JsonPropertyName("_NumOfLevels"), Range(1, 100)] public required int NumOfLevels { get; init; }
}
