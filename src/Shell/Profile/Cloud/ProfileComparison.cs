namespace Kelthorn.Profile;

/// <summary>
/// Decides whether to continue with the local profile or its cloud copy. Progress is never discarded without asking the player.
/// </summary>
public static class ProfileComparison
{
    /// <summary>Compares the local profile with its cloud copy and returns which one to continue with.</summary>
    /// <param name="local">The profile on this machine.</param>
    /// <param name="copy">The cloud copy.</param>
    /// <param name="isSettled">
    /// Whether the game has already chosen between the two, see <see cref="SaveProvider.IsConflictResolved"/>.
    /// </param>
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
