using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Menus;

/// <summary>Where players find help.</summary>
public sealed record SupportSettings : SettingsRecord
{
    /// <summary>Takes reports of errors; empty as long as nobody reads them.</summary>
    [JsonPropertyName("_mail")] public required string Mail { get; init; }
}
