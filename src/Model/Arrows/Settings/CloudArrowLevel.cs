using System.Text.Json.Serialization;

namespace Kelthorn.Arrows;

/// <summary>Settings of an arrow at one level.</summary>
[JsonConverter(typeof(CloudArrowLevelConverter))]
public sealed record CloudArrowLevel
{
    public required ArrowheadType ArrowType { get; init; }

    /// <summary>Whether the arrow breaks when it hits something.</summary>
    public required bool IsDestroyable { get; init; }

    /// <summary>Whether the arrow does the same damage to every part of an archer's body.</summary>
    public required bool IsIgnoreParts { get; init; }

    public required ThrustBehavior ThrustBehavior { get; init; }

    /// <summary>
    /// How deep the arrow sticks in a target if it does no damage, in world units. Applies at a speed of 10. Faster arrows go in deeper.
    /// </summary>
    public required float MinThrustLength { get; init; }

    /// <summary>How long the turn waits after the arrow's flight to give the player time to see the result, in seconds.</summary>
    public required float WaitTime { get; init; }

    public required int Level { get; init; }

    /// <summary>The arrow's parameters, or null if this version doesn't know the type of arrow.</summary>
    public required ArrowheadParams? ArrowheadParams { get; init; }
}
