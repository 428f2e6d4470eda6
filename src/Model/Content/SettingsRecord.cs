using System.Text.Json.Serialization;

namespace Kelthorn.Content;

/// <summary>Base class of all settings records. Records are shared between all callers, so they must never be modified.</summary>
public abstract record SettingsRecord
{
    /// <summary>File name without folder and extension. Saved games refer to gifts by this name.</summary>
    [JsonIgnore]
    public string Name { get; internal set; } = "";
}
