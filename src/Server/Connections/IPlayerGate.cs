using Kelthorn.Protocol;

namespace Kelthorn.Server;

/// <summary>One player's connection as other servers see it. Whoever calls waits for the end of the call: calls that don't were seen to overtake each other.</summary>
public interface IPlayerGate : IGrainObserver
{
    Task RoomChanged(RoomView room, PlayerLink? other);

    Task Event(byte code, byte[] data);

    /// <summary>Fails if the connection's server has died.</summary>
    Task Answer();
}
