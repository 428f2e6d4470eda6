namespace Kelthorn.Profile;

/// <summary>What players complain about. Indexes the saved counters.</summary>
public enum ComplaintType
{
    Flag = 0,
    Nickname = 1,
}
