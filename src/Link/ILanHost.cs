namespace Kelthorn.Multiplayer;

/// <summary>Duel service hosted by this client. It connects players on this machine or the local network.</summary>
public interface ILanHost : IAsyncDisposable
{
    int Port { get; }
}
