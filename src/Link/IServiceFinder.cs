namespace Kelthorn.Multiplayer;

/// <summary>Finds the service that connects games to each other.</summary>
public interface IServiceFinder : IAsyncDisposable
{
    /// <inheritdoc cref="IRealtime.CanMeetOthers"/>
    bool CanMeetOthers { get; }

    /// <inheritdoc cref="IRealtime.AnnouncePresence"/>
    void AnnouncePresence();

    /// <summary>Returns the address of the service. Without a server, this doesn't complete until another player is available.</summary>
    /// <param name="request">The player's connection options.</param>
    /// <param name="room">Name of the room to join, or null for any room.</param>
    /// <param name="last">Address of the last service if the player is reconnecting, otherwise null.</param>
    /// <param name="stop">Cancels the search.</param>
    Task<Uri> Find(SignIn request, string? room, Uri? last, CancellationToken stop);
}
