namespace Kelthorn.Profile;

/// <summary>On how many days the game was played. The trusted clock keeps it.</summary>
public sealed class TimeProfile
{
    public int daysPlayed { get; set; } = 1;

    public DateTime lastLogin { get; set; }
}
