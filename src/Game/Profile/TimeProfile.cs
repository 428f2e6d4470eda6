namespace Kelthorn.Profile;

/// <summary>On how many days the game was played. The trusted clock keeps it.</summary>
public sealed class TimeProfile
{
    public int daysPlayed = 1;
    public DateTime lastLogin;
}
