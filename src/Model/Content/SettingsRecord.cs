using System.Text.Json.Serialization;

namespace Kelthorn.Content;

/// <summary>What a settings file holds. All who ask for the file share one record, so nothing in it ever changes.</summary>
public abstract record SettingsRecord
{
    /// <summary>The file's name without its folder. The profile knows gifts by it.</summary>
    [JsonIgnore]
    public string Name { get; internal set; } = "";
}
