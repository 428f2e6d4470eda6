using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.App;

/// <summary>How a kind of game pad numbers its buttons and sticks.</summary>
public sealed record GPSettings : SettingsRecord
{
    /// <summary>By GamepadButton, as numbers of <see cref="Engine.KeyCode"/>.</summary>
    [JsonPropertyName("_keyCodes"), Length(16, 16)] public required IReadOnlyList<int> KeyCodes { get; init; }

    /// <summary>By GamepadAxis.</summary>
    [JsonPropertyName("_axisCodes"), Length(8, 8)] public required IReadOnlyList<int> AxisCodes { get; init; }
}
