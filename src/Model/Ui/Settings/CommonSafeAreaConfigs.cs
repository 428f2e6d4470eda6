using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Ui;

/// <summary>Settings for the safe area, the part of the screen that isn't covered by a notch or rounded corners.</summary>
public sealed record CommonSafeAreaConfigs : SettingsRecord
{
    /// <summary>How far pages may extend beyond the safe area, in pixels.</summary>
    [JsonPropertyName("_margin")] public required float Margin { get; init; }

    /// <summary>Whether pages keep the same distance from the left and right edges, even if only one side has a notch.</summary>
    [JsonPropertyName("_isSymmetrical")] public required bool IsSymmetrical { get; init; }

    /// <summary>Whether changes to the safe area are logged.</summary>
    [JsonPropertyName("_logging")] public required bool Logging { get; init; }
}
