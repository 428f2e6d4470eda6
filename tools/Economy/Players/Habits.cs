namespace Kelthorn.Tools.Economy.Players;

/// <summary>How long somebody plays on a day, and whether he watches adverts.</summary>
internal sealed record Habits(float LeastMinutes = 20, float MostMinutes = 40, bool WatchesAdverts = false);
