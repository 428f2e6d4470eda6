using Kelthorn.Protocol;

namespace Kelthorn.Server;

/// <summary>
/// Remote interface to a player's connection, which any server can call. Await each call before making the next one, or they may arrive in
/// the wrong order.
/// </summary>
public interface IPlayerGate : IGrainObserver
{
    /// <summary>Notifies the player that their room has changed.</summary>
    /// <param name="room">New state of the room.</param>
    /// <param name="other">Connection of the other player in the room, or null.</param>
    Task RoomChanged(RoomView room, PlayerLink? other);

    Task Event(byte code, byte[] data);

    /// <summary>Health check. The call fails if the server that holds the player's connection has died.</summary>
    Task Answer();
}
