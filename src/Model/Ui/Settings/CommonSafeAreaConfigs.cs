using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Ui;

/// <summary>How pages keep clear of notches and rounded corners.</summary>
public sealed record CommonSafeAreaConfigs : SettingsRecord
{
    /// <summary>Pixels that pages may reach into the covered part.</summary>
    [JsonPropertyName("_margin")] public required float Margin { get; init; }

    /// <summary>Leaves as much room on the side across from the notch.</summary>
    [JsonPropertyName("_isSymmetrical")] public required bool IsSymmetrical { get; init; }

    [JsonPropertyName("_logging")] public required bool Logging { get; init; }
}
