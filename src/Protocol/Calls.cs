namespace Kelthorn.Protocol;

/// <summary>What a game asks of the service. The names travel, and the order of the arguments counts.</summary>
public interface IServiceCalls
{
    /// <param name="secret">Random bytes that the player keeps. His id is made of them, so nobody else can claim it.</param>
    /// <returns>The player's id.</returns>
    Task<string> SignIn(int protocolVersion, string version, byte[] secret);

    /// <summary>Search and creation are one step, so that two who search at the same moment find each other.</summary>
    Task<JoinAnswer> JoinRandom(RoomFilter filter, RoomPlan? otherwise);

    Task<JoinAnswer> JoinOrCreate(string name, RoomPlan plan);

    /// <summary>Takes the old seat.</summary>
    /// <param name="memory">The room as the player has seen it last. If no service knows it any more, it is made anew like this.</param>
    Task<JoinAnswer> Rejoin(RoomView memory, RoomPlan plan);

    Task Leave(bool mayReturn);

    Task Change(bool isOpen, bool isVisible, int keepEmptyMs);

    Task Raise(byte code, byte[] data);
}

/// <summary>What the service tells a game.</summary>
public interface IPlayerCalls
{
    Task RoomChanged(RoomView room);

    Task Event(byte code, byte[] data);

    /// <summary>Nothing new; the service is still there.</summary>
    Task Awake();
}

/// <summary>Where a service listens, and why it turns a player away.</summary>
public static class ServiceAddress
{
    /// <summary>Behind the address of the service: for games, for the list of regions, and to measure how far away it is.</summary>
    public const string Duels = "/duels", Regions = "/regions", Ping = "/ping";

    /// <summary>Part of the answer to a game of another protocol.</summary>
    public const string WrongVersion = "wrong version";
}
