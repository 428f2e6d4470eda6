namespace Kelthorn.Multiplayer;

/// <param name="Aim">0 down, 0.5 ahead, 1 up.</param>
/// <param name="Pull">Of the bow, 0 to 1.</param>
/// <param name="Found">Whether that reaches the target.</param>
public readonly record struct BotAimSolution(float Aim, float Pull, bool Found);
