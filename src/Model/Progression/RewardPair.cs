namespace Kelthorn.Progression;

/// <summary>A reward and its amount, as stored in a profile.</summary>
/// <param name="Type">Name of the reward type.</param>
/// <param name="Amount">Amount of the reward.</param>
public readonly record struct RewardPair(string Type, int Amount);
