namespace Kelthorn.Multiplayer;

/// <summary>Service that runs inside this game and connects players on this machine or the local network.</summary>
public interface ILanHost : IAsyncDisposable
{
    int Port { get; }
}
