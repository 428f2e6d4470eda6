using System.ComponentModel.DataAnnotations;
using Kelthorn.Arrows;
using Kelthorn.Customization;
using Kelthorn.Level;

namespace Kelthorn.Battle;

/// <summary>Settings of a predefined battle, used for training, the tutorial and tests.</summary>
public sealed record TestRoundParams
{
    /// <summary>The world that provides the platforms and the background.</summary>
    public required World Back { get; init; }
    [Range(0.1, 50.0)] public required float Gravity { get; init; }

    /// <summary>Distance between the archers, in world units.</summary>
    [Range(1.0, 100.0)] public required float Dist { get; init; }

    [Range(0, 100)] public required int BotLevel { get; init; }
    public required WindParams Wind { get; init; }
    public required IReadOnlyList<ObstacleParams> Obstacles { get; init; }
    [MinLength(1)] public required IReadOnlyList<TestPlayerParams> Left { get; init; }
    [MinLength(1)] public required IReadOnlyList<TestPlayerParams> Right { get; init; }
}

/// <summary>An obstacle layout in a predefined battle.</summary>
/// <param name="Name">Name of the obstacle layout, or "Birds" to add birds.</param>
public sealed record ObstacleParams(string Name);

public sealed record TestPlayerParams
{
    public required HatType Hat { get; init; }
    public required string Name { get; init; }
    [Range(1, 100)] public required int HeartLevel { get; init; }
    [Range(1, 100)] public required int BowLevel { get; init; }
    [Range(0, 100)] public required int ShieldLevel { get; init; }
    [MinLength(1)] public required IReadOnlyList<QuiverEntry> Arrowheads { get; init; }
}
