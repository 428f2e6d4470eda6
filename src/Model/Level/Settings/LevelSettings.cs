using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Level;

public sealed record LevelSettings : SettingsRecord, IValidatable
{
    /// <summary>Possible distances between the archers, in world units. These must be consecutive numbers.</summary>
    [MinLength(1)] public required IReadOnlyList<int> Distances { get; init; }

    /// <summary>Maximum random offset that is added to or subtracted from the chosen distance, in world units.</summary>
    [Range(0.0, 1.0)] public required float MaxThreshold { get; init; }

    /// <summary>Step size of the random distance offset, in world units.</summary>
    [Range(0.01, 1.0)] public required float ThresholdStep { get; init; }

    /// <summary>Name of the background for each distance, starting with the shortest.</summary>
    [JsonPropertyName("backs")] public required IReadOnlyList<string> Backs { get; init; }

    /// <summary>Distance between the archers in a player's first battles, in world units.</summary>
    [JsonPropertyName("tutorDist"), Range(1, 100)] public required int TutorDist { get; init; }

    public int GetMinDistance() => Distances.Min();

    public int GetMaxDistance() => Distances.Max();

    public int GetTutorDist() => TutorDist;

    public string GetBackground(int distance) => Backs[distance - GetMinDistance()];

    public IEnumerable<(string Property, string Problem)> Validate()
    {
        if (!Distances.Order().SequenceEqual(Enumerable.Range(GetMinDistance(), Distances.Count)))
            yield return (nameof(Distances), "must be consecutive numbers");
        if (Backs.Count != Distances.Count)
            yield return (nameof(Backs), "must have one background for each distance");
    }
}
