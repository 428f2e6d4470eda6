using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Multiplayer;

/// <summary>What bots answer, by what happened or by the mood of what they were told.</summary>
public sealed record ChancesMapSettings : SettingsRecord
{
    [JsonPropertyName("_map")] public required IReadOnlyList<ChancesMapItem> Map { get; init; }

    public Dictionary<string, ChatMessageChances> GetMap() => Map.GroupBy(m => m.Name).ToDictionary(same => same.Key, same => same.Last().Chances);
}

public sealed record ChancesMapItem(string Name, ChatMessageChances Chances);
