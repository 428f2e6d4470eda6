using System.Text.Json.Serialization;

namespace Kelthorn.Arrows;

/// <summary>One level of one kind of arrow.</summary>
[JsonConverter(typeof(CloudArrowLevelConverter))]
public sealed record CloudArrowLevel
{
    public required ArrowheadType ArrowType { get; init; }

    /// <summary>Breaks on what it hits.</summary>
    public required bool IsDestroyable { get; init; }

    /// <summary>Hurts the same wherever it hits an archer.</summary>
    public required bool IsIgnoreParts { get; init; }

    public required ThrustBehavior ThrustBehavior { get; init; }

    /// <summary>How deep it sticks, at least.</summary>
    public required float MinThrustLength { get; init; }

    /// <summary>Seconds that the camera stays with it.</summary>
    public required float WaitTime { get; init; }

    public required int Level { get; init; }

    /// <summary>Missing for a kind that this version doesn't know.</summary>
    public required ArrowheadParams? ArrowheadParams { get; init; }
}
