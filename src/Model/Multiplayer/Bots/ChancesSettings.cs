using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Multiplayer;

/// <summary>A choice among names, each with its weight. All weights together are exactly 1.</summary>
public sealed record ChancesSettings : SettingsRecord, IValidatable
{
    [JsonPropertyName("chances"), MinLength(1)] public required IReadOnlyList<Chance> All { get; init; }

    /// <summary>For a choice: fails if the weights don't add up.</summary>
    [JsonIgnore]
    public IReadOnlyList<Chance> Chances => IsWhole ? All : throw new InvalidOperationException("Sum of all probabilities must be equal to 1");

    // As decimals: floats would miss the 1 by a hair.
    private bool IsWhole => All.Sum(c => (decimal)c.Value) == 1;

    public float[] GetWeightsArray() => [.. All.Select(c => c.Value)];

    public IEnumerable<(string Property, string Problem)> Validate()
    {
        if (!IsWhole) yield return (nameof(All), "the weights are not 1 together");
    }
}

public readonly record struct Chance(string Name, [property: Range(0.0, 1.0)] float Value);
