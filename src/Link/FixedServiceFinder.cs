namespace Kelthorn.Multiplayer;

/// <summary>Service finder that always returns the same address, such as that of a dedicated server on the internet.</summary>
public sealed class FixedServiceFinder(Uri address) : IServiceFinder
{
    public bool CanMeetOthers => true;

    public void AnnouncePresence() { }

    public Task<Uri> Find(SignIn request, string? room, Uri? last, CancellationToken stop) => Task.FromResult(address);

    public ValueTask DisposeAsync() => default;
}
