namespace Kelthorn.Profile;

/// <summary>Decision between the profile on this machine and its cloud copy.</summary>
public enum ProfileChoice
{
    /// <summary>Continue with the cloud copy.</summary>
    Copy,

    /// <summary>Continue with the profile on this machine, and replace the cloud copy later.</summary>
    Local,

    /// <summary>Let the player choose, because each profile contains progress that the other one lacks.</summary>
    Ask,

    /// <summary>
    /// Change neither of them until the next start, because the player has started a new profile since the last decision.
    /// </summary>
    Leave,
}
