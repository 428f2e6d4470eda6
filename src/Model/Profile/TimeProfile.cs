namespace Kelthorn.Profile;

/// <summary>Number of days on which the player has played, as saved in the profile. Updated by <see cref="App.TimeManager"/>.</summary>
public sealed class TimeProfile
{
    /// <summary>Number of calendar days on which the player has played.</summary>
    public int daysPlayed { get; set; } = 1;

    /// <summary>When the most recent day was added to <see cref="daysPlayed"/>, in UTC.</summary>
    public DateTime lastLogin { get; set; }
}
