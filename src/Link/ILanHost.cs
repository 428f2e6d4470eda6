namespace Kelthorn.Multiplayer;

/// <summary>A service that runs inside this game, for it and for others nearby.</summary>
public interface IHomeService : IAsyncDisposable
{
    int Port { get; }
}
