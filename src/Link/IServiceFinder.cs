namespace Kelthorn.Multiplayer;

/// <summary>Finds the duel service through which players connect to each other.</summary>
public interface IServiceFinder : IAsyncDisposable
{
    /// <summary>
    /// Whether a search for a random opponent can succeed. This needs a dedicated server or another client on this machine.
    /// </summary>
    bool CanMeetOthers { get; }

    /// <summary>
    /// Tells other clients on this machine that this player may start searching soon. No-op if there is a dedicated server.
    /// </summary>
    void AnnouncePresence();

    /// <summary>
    /// Returns the address of the duel service. Without a dedicated server, this doesn't complete until another player is available.
    /// </summary>
    /// <param name="request">The player's connection options.</param>
    /// <param name="room">Name of the room to join, or null for any room.</param>
    /// <param name="last">Address of the previously used service if the player is reconnecting, otherwise null.</param>
    /// <param name="stop">Cancels the search.</param>
    Task<Uri> Find(SignIn request, string? room, Uri? last, CancellationToken stop);
}
