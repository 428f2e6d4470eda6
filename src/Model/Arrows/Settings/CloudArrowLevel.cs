using System.Text.Json.Serialization;

namespace Kelthorn.Arrows;

/// <summary>Settings of an arrow type at one upgrade level.</summary>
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
    /// Penetration depth of an arrow that hits at a speed of 10 without doing damage, in world units. Faster arrows penetrate deeper.
    /// </summary>
    public required float MinThrustLength { get; init; }

    /// <summary>How long the turn continues after the arrow's flight so that players can see the result, in seconds.</summary>
    public required float WaitTime { get; init; }

    public required int Level { get; init; }

    /// <summary>Parameters of the arrow, or null if this version of the game doesn't know the arrow type.</summary>
    public required ArrowheadParams? ArrowheadParams { get; init; }
}
