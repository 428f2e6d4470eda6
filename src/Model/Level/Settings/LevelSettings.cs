using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Level;

public sealed record LevelSettings : SettingsRecord, IValidatable
{
    /// <summary>Between the archers, in world units, without gaps.</summary>
    [MinLength(1)] public required IReadOnlyList<int> Distances { get; init; }

    /// <summary>A drawn distance is moved by at most this.</summary>
    [Range(0.0, 1.0)] public required float MaxThreshold { get; init; }

    [Range(0.01, 1.0)] public required float ThresholdStep { get; init; }

    /// <summary>The background for each distance, from the smallest on.</summary>
    [JsonPropertyName("backs")] public required IReadOnlyList<string> Backs { get; init; }

    [JsonPropertyName("tutorDist"), Range(1, 100)] public required int TutorDist { get; init; }

    public int GetMinDistance() => Distances.Min();

    public int GetMaxDistance() => Distances.Max();

    public int GetTutorDist() => TutorDist;

    public string GetBackground(int distance) => Backs[distance - GetMinDistance()];

    public IEnumerable<(string Property, string Problem)> Validate()
    {
        if (!Distances.Order().SequenceEqual(Enumerable.Range(GetMinDistance(), Distances.Count))) yield return (nameof(Distances), "the distances have gaps");
        if (Backs.Count != Distances.Count) yield return (nameof(Backs), "there is not one background for each distance");
    }
}
