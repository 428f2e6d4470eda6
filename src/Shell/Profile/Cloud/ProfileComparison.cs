namespace Kelthorn.Profile;

/// <summary>Decides between two profiles of one player. Nothing that was earned is given up without a question.</summary>
public static class ProfileComparison
{
    /// <param name="isSettled">Since the game was started it was decided already.</param>
    public static ProfileChoice Choose(ProfileData local, ProfileData copy, bool isSettled)
    {
        if (isSettled && string.IsNullOrEmpty(local.PlayerId)) return ProfileChoice.Leave;
        if (!local.IsBegun) return ProfileChoice.Copy;
        return (copy.Lineage.Holds(local.Lineage), local.Lineage.Holds(copy.Lineage)) switch
        {
            (false, false) => ProfileChoice.Ask,
            (true, false) => ProfileChoice.Copy,
            (false, true) => ProfileChoice.Local,
            // On one of them somebody has only looked around.
            (true, true) => copy.SaveTime > local.SaveTime ? ProfileChoice.Copy : ProfileChoice.Local,
        };
    }
}
