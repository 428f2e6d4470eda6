namespace Kelthorn.Services;

/// <summary>Progress of emailing the player's log to support.</summary>
public enum LogMailState
{
    None,
    Sending,
    Sent,
    Failed,
}
