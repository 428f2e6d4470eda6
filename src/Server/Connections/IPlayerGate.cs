using Kelthorn.Protocol;

namespace Kelthorn.Server;

/// <summary>
/// A player's connection, as seen by other servers. Await each call before making the next one, or they may arrive in the wrong order.
/// </summary>
public interface IPlayerGate : IGrainObserver
{
    /// <summary>Reports the new state of the player's room.</summary>
    /// <param name="room">The new state.</param>
    /// <param name="other">Connection of the other player in the room, or null.</param>
    Task RoomChanged(RoomView room, PlayerLink? other);

    Task Event(byte code, byte[] data);

    /// <summary>Checks that the connection's server is still alive. The call fails if it isn't.</summary>
    Task Answer();
}
