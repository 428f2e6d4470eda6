namespace Kelthorn.Multiplayer;

/// <summary>A service that runs inside this game, for its own player and for others on this machine or the local network.</summary>
public interface ILanHost : IAsyncDisposable
{
    int Port { get; }
}
