namespace Kelthorn.Profile;

/// <summary>Decides which of a player's two profiles to continue with. Progress is never discarded without asking the player.</summary>
public static class ProfileComparison
{
    /// <summary>Compares the profile on this machine with its cloud copy.</summary>
    /// <param name="local">The profile on this machine.</param>
    /// <param name="copy">The cloud copy.</param>
    /// <param name="isSettled">Whether a decision has already been made since the game started.</param>
    public static ProfileChoice Choose(ProfileData local, ProfileData copy, bool isSettled)
    {
        if (isSettled && string.IsNullOrEmpty(local.PlayerId)) return ProfileChoice.Leave;
        if (!local.IsBegun) return ProfileChoice.Copy;
        return (copy.Lineage.Includes(local.Lineage), local.Lineage.Includes(copy.Lineage)) switch
        {
            (false, false) => ProfileChoice.Ask,
            (true, false) => ProfileChoice.Copy,
            (false, true) => ProfileChoice.Local,
            // Both contain the same progress.
            (true, true) => copy.SaveTime > local.SaveTime ? ProfileChoice.Copy : ProfileChoice.Local,
        };
    }
}
