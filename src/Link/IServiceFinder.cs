namespace Kelthorn.Multiplayer;

/// <summary>Knows where the service is that joins games.</summary>
public interface IServiceFinder : IAsyncDisposable
{
    /// <inheritdoc cref="IRealtime.CanMeetOthers"/>
    bool CanMeetOthers { get; }

    /// <inheritdoc cref="IRealtime.Greet"/>
    void Greet();

    /// <summary>Takes as long as there is nobody to meet.</summary>
    /// <param name="room">The room that will be asked for; null for any.</param>
    /// <param name="last">The address of a service that has just been lost, if there was one.</param>
    Task<Uri> Find(SignIn request, string? room, Uri? last, CancellationToken stop);
}
