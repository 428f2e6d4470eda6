namespace Kelthorn.Rewards;

/// <summary>One of the player's places for gifts.</summary>
/// <param name="Name">The name of the gift's settings; empty while the place is free.</param>
/// <param name="Level">The arena in which it was won.</param>
/// <param name="IsStarted">It is being unlocked, since <paramref name="StartDate"/>.</param>
public readonly record struct GiftParams(string? Name, int Level, bool IsStarted, DateTime StartDate)
{
    public bool IsEmpty => string.IsNullOrEmpty(Name);
}

/// <summary>A gift that still waits for a place.</summary>
public readonly record struct NewGiftData(string Name, int Level);
