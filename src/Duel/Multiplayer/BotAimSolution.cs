namespace Kelthorn.Multiplayer;

/// <summary>Result of a shot search by <see cref="BotTrajectorySolver"/>.</summary>
/// <param name="Aim">Direction of the shot: 0 is straight down, 0.5 is straight ahead, 1 is straight up.</param>
/// <param name="Pull">How far the bow is drawn, from 0 to 1.</param>
/// <param name="Found">Whether this shot reaches the target.</param>
public readonly record struct BotAimSolution(float Aim, float Pull, bool Found);
