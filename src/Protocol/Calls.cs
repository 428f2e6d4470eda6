namespace Kelthorn.Protocol;

/// <summary>Calls that a game makes to the service. Method names and parameter order are part of the protocol.</summary>
public interface IServiceCalls
{
    /// <summary>Signs a player in. This must be the first call.</summary>
    /// <param name="protocolVersion">
    /// The game's <see cref="Limits.ProtocolVersion"/>. The service rejects any version other than its own.
    /// </param>
    /// <param name="version">Game version. Players with different versions never meet.</param>
    /// <param name="secret">
    /// Random bytes that only this player's game knows. The player's ID is derived from them, so nobody else can claim it.
    /// </param>
    /// <returns>The player's public ID.</returns>
    Task<string> SignIn(int protocolVersion, string version, byte[] secret);

    /// <summary>
    /// Joins a room that matches the filter, or creates one. This is a single step, so two players who search at the same time find each
    /// other.
    /// </summary>
    /// <param name="filter">Conditions that the room must meet.</param>
    /// <param name="otherwise">Settings of the new room if none matches, or null to create none.</param>
    Task<JoinAnswer> JoinRandom(RoomFilter filter, RoomPlan? otherwise);

    /// <summary>Joins the room with a given name, or creates it if it doesn't exist.</summary>
    Task<JoinAnswer> JoinOrCreate(string name, RoomPlan plan);

    /// <summary>Returns the player to their old seat in a room.</summary>
    /// <param name="memory">
    /// The last room state that the player received. If the room has been lost, it is restored from this state.
    /// </param>
    /// <param name="plan">Settings of the room if it has to be restored.</param>
    Task<JoinAnswer> Rejoin(RoomView memory, RoomPlan plan);

    /// <summary>Leaves the current room.</summary>
    /// <param name="mayReturn">Whether to keep the player's seat for a while.</param>
    Task Leave(bool mayReturn);

    /// <summary>Changes the settings of the current room.</summary>
    /// <param name="isOpen">Whether new players can join.</param>
    /// <param name="isVisible">Whether searches can find the room.</param>
    /// <param name="keepEmptyMs">How long to keep the room while nobody is connected, in milliseconds.</param>
    Task Change(bool isOpen, bool isVisible, int keepEmptyMs);

    /// <summary>Sends an event to the other player in the room.</summary>
    /// <param name="code">Type of event. The service doesn't interpret it.</param>
    /// <param name="data">Event data. The maximum size is <see cref="Limits.EventBytes"/>.</param>
    Task Raise(byte code, byte[] data);
}

/// <summary>Calls that the service makes to a game. Method names and parameter order are part of the protocol.</summary>
public interface IPlayerCalls
{
    /// <summary>Reports the new state of the player's room.</summary>
    Task RoomChanged(RoomView room);

    /// <summary>Delivers an event from the other player in the room.</summary>
    Task Event(byte code, byte[] data);

    /// <summary>Keep-alive message. Sent when the player hasn't received anything else for a while.</summary>
    Task Awake();
}

/// <summary>URL paths and error messages of the service.</summary>
public static class ServiceAddress
{
    /// <summary>Path that games connect to.</summary>
    public const string Duels = "/duels";

    /// <summary>Path of the list of regions.</summary>
    public const string Regions = "/regions";

    /// <summary>Path for measuring latency. Requests fail while new players can't meet.</summary>
    public const string Ping = "/ping";

    /// <summary>Text in the error message for games with a different protocol version.</summary>
    public const string WrongVersion = "wrong version";
}
