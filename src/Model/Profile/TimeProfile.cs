namespace Kelthorn.Profile;

/// <summary>Counts the days on which the player has played. Updated by <see cref="App.TimeManager"/>.</summary>
public sealed class TimeProfile
{
    /// <summary>Number of calendar days on which the player has played.</summary>
    public int daysPlayed { get; set; } = 1;

    /// <summary>When the last day was counted, in UTC.</summary>
    public DateTime lastLogin { get; set; }
}
