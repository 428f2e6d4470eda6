namespace Kelthorn.Tools.Economy.Players;

/// <summary>
/// Habits of a simulated player: how many minutes a day they play, whether they watch adverts, and whether they buy every offer.
/// </summary>
internal sealed record Habits(float MinMinutes = 20, float MaxMinutes = 40, bool WatchesAdverts = false, bool TakesOffers = false);
