namespace Kelthorn.Protocol;

/// <summary>Calls that a game makes to the service. The method names and the order of the parameters are part of the protocol.</summary>
public interface IServiceCalls
{
    /// <summary>Signs a player in. This must be the first call.</summary>
    /// <param name="protocolVersion">
    /// The game's <see cref="Limits.ProtocolVersion"/>. The service rejects any other version than its own.
    /// </param>
    /// <param name="version">Version of the game. Players with different versions never meet.</param>
    /// <param name="secret">
    /// Random bytes that only this player's game knows. The player's ID is derived from them, so nobody else can claim it.
    /// </param>
    /// <returns>The player's public ID.</returns>
    Task<string> SignIn(int protocolVersion, string version, byte[] secret);

    /// <summary>
    /// Joins a room that matches a search, or creates one. Both happen in a single step, so that two players who search at the same time
    /// find each other.
    /// </summary>
    /// <param name="filter">Conditions that a room must meet.</param>
    /// <param name="otherwise">Settings of the new room if none matches, or null to create none.</param>
    Task<JoinAnswer> JoinRandom(RoomFilter filter, RoomPlan? otherwise);

    /// <summary>Joins the room with a given name, or creates it if it doesn't exist.</summary>
    Task<JoinAnswer> JoinOrCreate(string name, RoomPlan plan);

    /// <summary>Returns to the player's old seat in a room.</summary>
    /// <param name="memory">
    /// Last state of the room that the player has received. If the room has been lost, it is restored from this state.
    /// </param>
    /// <param name="plan">Settings of the room if it has to be restored.</param>
    Task<JoinAnswer> Rejoin(RoomView memory, RoomPlan plan);

    /// <summary>Leaves the current room.</summary>
    /// <param name="mayReturn">Whether to keep the player's seat for a while.</param>
    Task Leave(bool mayReturn);

    /// <summary>Changes the current room.</summary>
    /// <param name="isOpen">Whether new players can join.</param>
    /// <param name="isVisible">Whether searches can find the room.</param>
    /// <param name="keepEmptyMs">How long to keep the room while nobody is connected, in milliseconds.</param>
    Task Change(bool isOpen, bool isVisible, int keepEmptyMs);

    /// <summary>Sends an event to the other player in the room.</summary>
    /// <param name="code">Number that tells the receiver what kind of event this is. The service ignores it.</param>
    /// <param name="data">Data of the event, which can't be larger than <see cref="Limits.EventBytes"/>.</param>
    Task Raise(byte code, byte[] data);
}

/// <summary>Calls that the service makes to a game. The method names and the order of the parameters are part of the protocol.</summary>
public interface IPlayerCalls
{
    /// <summary>Reports the new state of the player's room.</summary>
    Task RoomChanged(RoomView room);

    /// <summary>Delivers an event from the other player in the room.</summary>
    Task Event(byte code, byte[] data);

    /// <summary>Keep-alive, which shows that the service is still there.</summary>
    Task Awake();
}

/// <summary>Paths and error messages of a service. The paths are relative to its address.</summary>
public static class ServiceAddress
{
    /// <summary>Path that games connect to.</summary>
    public const string Duels = "/duels";

    /// <summary>Path of the list of regions.</summary>
    public const string Regions = "/regions";

    /// <summary>Path for measuring the latency. The request fails while no new players can meet.</summary>
    public const string Ping = "/ping";

    /// <summary>Part of the error message for games with a different protocol version.</summary>
    public const string WrongVersion = "wrong version";
}
