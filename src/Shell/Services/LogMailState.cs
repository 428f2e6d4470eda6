namespace Kelthorn.Services;

/// <summary>Whether the player's log has been emailed to support.</summary>
public enum LogMailState
{
    None,
    Sending,
    Sent,
    Failed,
}
