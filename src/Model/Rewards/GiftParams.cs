namespace Kelthorn.Rewards;

/// <summary>One of the player's gift slots.</summary>
/// <param name="Name">Name of the gift's settings. Null or empty if the slot is free.</param>
/// <param name="Level">Number of the arena in which the gift was won.</param>
/// <param name="IsStarted">Whether the gift is being unlocked.</param>
/// <param name="StartDate">When unlocking started, in UTC. Set to an earlier time when the player shortens the wait.</param>
public readonly record struct GiftParams(string? Name, int Level, bool IsStarted, DateTime StartDate)
{
    public bool IsEmpty => string.IsNullOrEmpty(Name);
}

/// <summary>A gift won by the player that is waiting for a free slot.</summary>
public readonly record struct NewGiftData(string Name, int Level);
