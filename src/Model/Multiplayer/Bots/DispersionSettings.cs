using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Table of ranges that determine how accurately a bot shoots, such as ranges for its aiming error. The bot normally starts at the first
/// row and moves to the next one after each miss.
/// </summary>
public sealed record DispersionSettings : SettingsRecord, IValidatable
{
    [JsonPropertyName("dispersions"), MinLength(1)] public required IReadOnlyList<DispersionData> All { get; init; }

    [JsonIgnore]
    public Dictionary<int, PairFloat> Dispersions => All.GroupBy(d => d.Index).ToDictionary(group => group.Key, group => group.Last().Value);

    public IEnumerable<(string Property, string Problem)> Validate()
    {
        if (!All.Select(d => d.Index).SequenceEqual(Enumerable.Range(0, All.Count)))
            yield return (nameof(All), "the rows aren't numbered 0, 1, 2 and so on");
    }
}

public readonly record struct DispersionData(int Index, PairFloat Value);
