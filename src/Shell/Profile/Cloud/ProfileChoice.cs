namespace Kelthorn.Profile;

/// <summary>What becomes of a machine's profile and the copy that was found in the cloud.</summary>
public enum ProfileChoice
{
    /// <summary>The copy is played.</summary>
    Copy,

    /// <summary>The machine's profile is, and the copy will follow it.</summary>
    Local,

    /// <summary>Each has something that the other one lacks, so the player chooses.</summary>
    Ask,

    /// <summary>The player has begun anew since it was settled. Both stay as they are until the next start.</summary>
    Leave,
}
