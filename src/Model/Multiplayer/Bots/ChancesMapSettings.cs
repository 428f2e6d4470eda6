using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Chat reactions of bots. Each entry is named after the battle event, or the mood of the opponent's message, that triggers it.
/// </summary>
public sealed record ChancesMapSettings : SettingsRecord
{
    [JsonPropertyName("_map")] public required IReadOnlyList<ChancesMapItem> Map { get; init; }

    public Dictionary<string, ChatMessageChances> GetMap() => Map.GroupBy(m => m.Name).ToDictionary(group => group.Key, group => group.Last().Chances);
}

public sealed record ChancesMapItem(string Name, ChatMessageChances Chances);
