using System.Text.Json.Serialization;

namespace Kelthorn.Content;

/// <summary>Base class of all settings records. All callers share the same record, so it must never change.</summary>
public abstract record SettingsRecord
{
    /// <summary>File name without folder and extension. The profile stores gifts under this name.</summary>
    [JsonIgnore]
    public string Name { get; internal set; } = "";
}
