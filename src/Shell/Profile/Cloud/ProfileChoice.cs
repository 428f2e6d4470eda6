namespace Kelthorn.Profile;

/// <summary>Which profile to continue with: the local one or its cloud copy.</summary>
public enum ProfileChoice
{
    /// <summary>Continue with the cloud copy.</summary>
    Copy,

    /// <summary>Continue with the local profile, and replace the cloud copy later.</summary>
    Local,

    /// <summary>Let the player choose, because each profile contains progress that the other one lacks.</summary>
    Ask,

    /// <summary>
    /// Leave both profiles unchanged until the next start, because the player has started a new profile since the last decision.
    /// </summary>
    Leave,
}
