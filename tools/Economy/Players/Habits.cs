namespace Kelthorn.Tools.Economy.Players;

/// <summary>How long somebody plays on a day, whether he watches adverts, and whether he takes every offer.</summary>
internal sealed record Habits(float LeastMinutes = 20, float MostMinutes = 40, bool WatchesAdverts = false, bool TakesOffers = false);
