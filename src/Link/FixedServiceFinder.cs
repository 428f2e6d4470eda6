namespace Kelthorn.Multiplayer;

/// <summary>A service with an address of its own, which is always there.</summary>
public sealed class ServiceOnNet(Uri address) : IServiceFinder
{
    public bool CanMeetOthers => true;

    public void Greet() { }

    public Task<Uri> Find(SignIn request, string? room, Uri? last, CancellationToken stop) => Task.FromResult(address);

    public ValueTask DisposeAsync() => default;
}
