namespace Kelthorn.Protocol;

/// <summary>Calls that a client makes to the duel service. Method names and parameter order are part of the protocol.</summary>
public interface IServiceCalls
{
    /// <summary>Signs the player in. This must be the first call on every connection.</summary>
    /// <param name="protocolVersion">
    /// The client's <see cref="Limits.ProtocolVersion"/>. The service rejects any version other than its own.
    /// </param>
    /// <param name="version">
    /// Game version, or a shared placeholder when looking for a random opponent. Players with different values are never matched.
    /// </param>
    /// <param name="secret">
    /// Random bytes known only to this player's client. The player's ID is derived from them, so nobody else can claim it.
    /// </param>
    /// <returns>The player's public ID.</returns>
    Task<string> SignIn(int protocolVersion, string version, byte[] secret);

    /// <summary>
    /// Joins a room that matches the filter, or creates one. The operation is atomic, so two players who search at the same time find each
    /// other.
    /// </summary>
    /// <param name="filter">Conditions that the room must meet.</param>
    /// <param name="otherwise">
    /// Settings for a new room if none matches. If null, the call fails with <see cref="JoinError.NoMatch"/> instead.
    /// </param>
    Task<JoinAnswer> JoinRandom(RoomFilter filter, RoomPlan? otherwise);

    /// <summary>Joins the room with the given name, or creates it if it doesn't exist.</summary>
    Task<JoinAnswer> JoinOrCreate(string name, RoomPlan plan);

    /// <summary>Returns the player to their previous seat in a room.</summary>
    /// <param name="memory">
    /// The most recent room state that the player received. If the room has been lost, it is restored from this state.
    /// </param>
    /// <param name="plan">Settings for the room if it has to be restored.</param>
    Task<JoinAnswer> Rejoin(RoomView memory, RoomPlan plan);

    /// <summary>Leaves the current room.</summary>
    /// <param name="mayReturn">Whether to keep the player's seat for a while, so that they can return.</param>
    Task Leave(bool mayReturn);

    /// <summary>Changes the settings of the current room.</summary>
    /// <param name="isOpen">Whether new players can join.</param>
    /// <param name="isVisible">Whether random searches can find the room.</param>
    /// <param name="keepEmptyMs">How long to keep the room while nobody is connected, in milliseconds.</param>
    Task Change(bool isOpen, bool isVisible, int keepEmptyMs);

    /// <summary>Sends an event to the other player in the room.</summary>
    /// <param name="code">Event type, defined by the clients. The service only forwards it.</param>
    /// <param name="data">Event data, up to <see cref="Limits.EventBytes"/> in size.</param>
    Task Raise(byte code, byte[] data);
}

/// <summary>Calls that the duel service makes to a client. Method names and parameter order are part of the protocol.</summary>
public interface IPlayerCalls
{
    /// <summary>Notifies the client that the player's room has changed, and passes its new state.</summary>
    Task RoomChanged(RoomView room);

    /// <summary>Delivers an event from the other player in the room.</summary>
    Task Event(byte code, byte[] data);

    /// <summary>Keeps the connection alive. Called when the service hasn't sent the client anything else for a while.</summary>
    Task Awake();
}

/// <summary>URL paths and error messages of the duel service.</summary>
public static class ServiceAddress
{
    /// <summary>Path of the SignalR hub that clients connect to.</summary>
    public const string Duels = "/duels";

    /// <summary>Path that returns the list of server regions as JSON.</summary>
    public const string Regions = "/regions";

    /// <summary>Path for measuring latency. Returns an error status while the service isn't accepting new players.</summary>
    public const string Ping = "/ping";

    /// <summary>Text in the error message sent to clients with a different protocol version.</summary>
    public const string WrongVersion = "wrong version";
}
