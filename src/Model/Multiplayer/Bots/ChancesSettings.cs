using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Multiplayer;

/// <summary>Options for a random choice. Their chances must add up to exactly 1.</summary>
public sealed record ChancesSettings : SettingsRecord, IValidatable
{
    /// <summary>All options. Unlike <see cref="Chances"/>, this doesn't check that their chances add up to 1.</summary>
    [JsonPropertyName("chances"), MinLength(1)] public required IReadOnlyList<Chance> All { get; init; }

    /// <summary>All options. Throws an exception if their chances don't add up to 1.</summary>
    [JsonIgnore]
    public IReadOnlyList<Chance> Chances => HasValidSum ? All : throw new InvalidOperationException("Sum of all probabilities must be equal to 1");

    // Added up as decimals, because a sum of floats can differ slightly from 1.
    private bool HasValidSum => All.Sum(c => (decimal)c.Value) == 1;

    public float[] GetWeightsArray() => [.. All.Select(c => c.Value)];

    public IEnumerable<(string Property, string Problem)> Validate()
    {
        if (!HasValidSum) yield return (nameof(All), "the chances don't add up to 1");
    }
}

public readonly record struct Chance(string Name, [property: Range(0.0, 1.0)] float Value);
