using System.ComponentModel.DataAnnotations;
using Kelthorn.Arrows;
using Kelthorn.Content;

namespace Kelthorn.Multiplayer;

/// <summary>How bots choose their arrows and aim. These settings apply to all difficulty levels.</summary>
public sealed record BotSettings : SettingsRecord
{
    /// <summary>Maximum time that a bot waits for moving obstacles to clear the path of its shot, in seconds.</summary>
    public required float MaxDuration { get; init; }

    /// <summary>Interval at which a waiting bot checks the path of its shot, in seconds.</summary>
    public required float TimeStep { get; init; }

    /// <summary>How far ahead a bot checks its shot for stationary obstacles, as a horizontal distance in world units.</summary>
    public required float DistanceStatic { get; init; }

    /// <summary>How far ahead a bot checks its shot for moving obstacles and animals, as a horizontal distance in world units.</summary>
    public required float DistanceDynamic { get; init; }

    /// <summary>Fraction of the aiming range, measured from straight up, that bots don't use for arc shots.</summary>
    [Range(0.0, 1.0)] public required float ArcLimit { get; init; }

    /// <summary>
    /// Number of rows by which a bot moves in its <see cref="DispersionSettings"/> after being hit by an ice arrow. Negative values make
    /// the bot less accurate.
    /// </summary>
    public required int ChangeIndexDispertionArrowICE { get; init; }

    /// <summary>
    /// Number of rows by which a bot moves in its <see cref="DispersionSettings"/> after being hit by a tesla arrow. Negative values make
    /// the bot less accurate.
    /// </summary>
    public required int ChangeIndexDispertionArrowTESLA { get; init; }

    /// <summary>Chance that a bot's aiming error is downwards instead of upwards.</summary>
    [Range(0.0, 1.0)] public required float ChanceInverseDispertion { get; init; }

    /// <summary>
    /// How far a frozen bot moves its aim towards the target aim every frame, as a fraction of the remaining difference. Lower values make
    /// the bot tremble more.
    /// </summary>
    [Range(0.0, 1.0)] public required float SensAnimCurveFreez { get; init; }

    /// <summary>
    /// Minimum starting aim, from 0 (straight down) to 1 (straight up). A bot first raises its bow to a random starting aim and then
    /// adjusts it to hit its target.
    /// </summary>
    [Range(0.0, 1.0)] public required float MinStartAim { get; init; }

    /// <summary>
    /// Maximum starting aim, from 0 (straight down) to 1 (straight up). A bot first raises its bow to a random starting aim and then
    /// adjusts it to hit its target.
    /// </summary>
    [Range(0.0, 1.0)] public required float MaxStartAim { get; init; }

    /// <summary>Lowest aim at which a bot shoots. 0 is straight down, 1 is straight up.</summary>
    [Range(0.0, 1.0)] public required float MinAimValue { get; init; }

    /// <summary>Highest aim at which a bot shoots. 0 is straight down, 1 is straight up.</summary>
    [Range(0.0, 1.0)] public required float MaxAimValue { get; init; }

    /// <summary>
    /// Wind strengths at which a bot on the left prefers <see cref="UpwindArrows"/>, from -5 to 5. Positive winds blow to the right.
    /// </summary>
    public required IReadOnlyList<int> AvailableWindsLeft { get; init; }

    /// <summary>
    /// Wind strengths at which a bot on the left never uses <see cref="UpwindArrows"/> while the direct line to its opponent is clear.
    /// </summary>
    public required IReadOnlyList<int> DirectExclWindsLeft { get; init; }

    /// <summary>
    /// Wind strengths at which a bot on the left never uses <see cref="UpwindArrows"/> while an obstacle blocks the direct line to its
    /// opponent.
    /// </summary>
    public required IReadOnlyList<int> ArcExclWindsLeft { get; init; }

    /// <summary>
    /// Wind strengths at which a bot on the right prefers <see cref="UpwindArrows"/>, from -5 to 5. Positive winds blow to the right.
    /// </summary>
    public required IReadOnlyList<int> AvailableWindsRight { get; init; }

    /// <summary>
    /// Wind strengths at which a bot on the right never uses <see cref="UpwindArrows"/> while the direct line to its opponent is clear.
    /// </summary>
    public required IReadOnlyList<int> DirectExclWindsRight { get; init; }

    /// <summary>
    /// Wind strengths at which a bot on the right never uses <see cref="UpwindArrows"/> while an obstacle blocks the direct line to its
    /// opponent.
    /// </summary>
    public required IReadOnlyList<int> ArcExclWindsRight { get; init; }

    /// <summary>
    /// Arrows that bots prefer unless the headwind is strong. <see cref="GetAvailableWinds"/> returns the exact wind strengths.
    /// </summary>
    public required IReadOnlyList<ArrowheadType> UpwindArrows { get; init; }

    /// <summary>Arrows that bots prefer in a strong headwind.</summary>
    public required IReadOnlyList<ArrowheadType> DownwindArrows { get; init; }

    /// <summary>Returns the wind strengths at which a bot prefers <see cref="UpwindArrows"/>.</summary>
    public HashSet<int> GetAvailableWinds(bool rightSide) => [.. rightSide ? AvailableWindsRight : AvailableWindsLeft];

    /// <summary>
    /// Returns the wind strengths at which a bot never uses <see cref="UpwindArrows"/> while the direct line to its opponent is clear.
    /// </summary>
    public HashSet<int> GetDirectExcludedWinds(bool rightSide) => [.. rightSide ? DirectExclWindsRight : DirectExclWindsLeft];

    /// <summary>
    /// Returns the wind strengths at which a bot never uses <see cref="UpwindArrows"/> while an obstacle blocks the direct line to its
    /// opponent.
    /// </summary>
    public HashSet<int> GetArcExcludedWinds(bool rightSide) => [.. rightSide ? ArcExclWindsRight : ArcExclWindsLeft];
}
