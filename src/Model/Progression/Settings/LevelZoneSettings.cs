using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using SkiaSharp;

namespace Kelthorn.Progression;

/// <summary>A coloured zone on the level map, covering several consecutive player levels.</summary>
public sealed record LevelZoneSettings : SettingsRecord
{
    [JsonPropertyName("_Color")] public required SKColor Color { get; init; }
    [JsonPropertyName("_NumOfLevels"), Range(1, 100)] public required int NumOfLevels { get; init; }
}
