namespace Kelthorn.Progression;

/// <param name="Type">The name of a kind of reward.</param>
public readonly record struct RewardPair(string Type, int Amount);
