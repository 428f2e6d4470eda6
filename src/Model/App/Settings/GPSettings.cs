using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.App;

/// <summary>Button and axis mapping for one type of gamepad.</summary>
public sealed record GPSettings : SettingsRecord
{
    /// <summary>
    /// The <see cref="Engine.KeyCode"/> of each <see cref="GamepadButton"/>, or 0 for a button that is read from an axis.
    /// </summary>
    [JsonPropertyName("_keyCodes"), Length(16, 16)] public required IReadOnlyList<int> KeyCodes { get; init; }

    /// <summary>
    /// The input axis index of each <see cref="GamepadAxis"/>, plus 10 if the axis reports values from 0 to 1 instead of -1 to 1.
    /// </summary>
    [JsonPropertyName("_axisCodes"), Length(8, 8)] public required IReadOnlyList<int> AxisCodes { get; init; }
}
