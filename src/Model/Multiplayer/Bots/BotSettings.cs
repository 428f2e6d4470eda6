using System.ComponentModel.DataAnnotations;
using Kelthorn.Arrows;
using Kelthorn.Content;

namespace Kelthorn.Multiplayer;

/// <summary>How bots aim.</summary>
public sealed record BotSettings : SettingsRecord
{
    /// <summary>Seconds that aiming may take.</summary>
    public required float MaxDuration { get; init; }

    /// <summary>Seconds between two movements of the hand.</summary>
    public required float TimeStep { get; init; }

    /// <summary>How far the bot looks for a way past things that stand still.</summary>
    public required float DistanceStatic { get; init; }

    /// <summary>How far the bot looks for a way past things that move.</summary>
    public required float DistanceDynamic { get; init; }

    /// <summary>Part of the way that a high shot leaves out at its end.</summary>
    [Range(0.0, 1.0)] public required float ArcLimit { get; init; }

    /// <summary>Rows of the dispersion that a bot falls back with an ice arrow in him.</summary>
    public required int ChangeIndexDispertionArrowICE { get; init; }

    /// <summary>Rows of the dispersion that a bot falls back with a lightning arrow in him.</summary>
    public required int ChangeIndexDispertionArrowTESLA { get; init; }

    [Range(0.0, 1.0)] public required float ChanceInverseDispertion { get; init; }

    /// <summary>How strongly a frozen hand trembles.</summary>
    [Range(0.0, 1.0)] public required float SensAnimCurveFreez { get; init; }

    [Range(0.0, 1.0)] public required float MinStartAim { get; init; }
    [Range(0.0, 1.0)] public required float MaxStartAim { get; init; }
    [Range(0.0, 1.0)] public required float MinAimValue { get; init; }
    [Range(0.0, 1.0)] public required float MaxAimValue { get; init; }

    /// <summary>Winds from -5 to 5 that the bot can shoot in from the left side.</summary>
    public required IReadOnlyList<int> AvailableWindsLeft { get; init; }

    public required IReadOnlyList<int> DirectExclWindsLeft { get; init; }
    public required IReadOnlyList<int> ArcExclWindsLeft { get; init; }
    public required IReadOnlyList<int> AvailableWindsRight { get; init; }
    public required IReadOnlyList<int> DirectExclWindsRight { get; init; }
    public required IReadOnlyList<int> ArcExclWindsRight { get; init; }

    /// <summary>What a bot likes to shoot against the wind.</summary>
    public required IReadOnlyList<ArrowheadType> UpwindArrows { get; init; }

    public required IReadOnlyList<ArrowheadType> DownwindArrows { get; init; }

    public HashSet<int> GetAvailableWinds(bool rightSide) => [.. rightSide ? AvailableWindsRight : AvailableWindsLeft];

    /// <summary>Winds in which the bot makes no flat shot.</summary>
    public HashSet<int> GetDirectExcludedWinds(bool rightSide) => [.. rightSide ? DirectExclWindsRight : DirectExclWindsLeft];

    /// <summary>Winds in which the bot makes no high shot.</summary>
    public HashSet<int> GetArcExcludedWinds(bool rightSide) => [.. rightSide ? ArcExclWindsRight : ArcExclWindsLeft];
}
