namespace Kelthorn.Rewards;

/// <summary>One of the player's gift slots, including the gift in it.</summary>
/// <param name="Name">Name of the gift's settings. Null or empty if the slot is free.</param>
/// <param name="Level">Arena in which the gift was won. 1 is the first arena.</param>
/// <param name="IsStarted">Whether the player has started the gift's timer. The gift can be opened once the timer has run out.</param>
/// <param name="StartDate">When the timer was started, in UTC. Moved further into the past when the player shortens the wait.</param>
public readonly record struct GiftParams(string? Name, int Level, bool IsStarted, DateTime StartDate)
{
    public bool IsEmpty => string.IsNullOrEmpty(Name);
}

/// <summary>A newly won gift that hasn't been placed in a gift slot yet.</summary>
public readonly record struct NewGiftData(string Name, int Level);
