namespace Kelthorn.Profile;

/// <summary>
/// Parts of an opponent's profile that a player can complain about. The values are indices into <see cref="ProfileData.Complaints"/>.
/// </summary>
public enum ComplaintType
{
    Flag = 0,
    Nickname = 1,
}
