using Kelthorn.Protocol;

namespace Kelthorn.Multiplayer;

/// <summary>
/// The only way to other players' games. A call returns at once and its outcome comes as an event; every property changes and every event is raised inside
/// <see cref="Pump"/>, on the caller's thread.
/// </summary>
public interface IRealtime : IAsyncDisposable
{
    LinkState State { get; }

    /// <summary>Somebody can come: there is a service on the net, or another game on this machine has been heard. Else waiting for a random player is in vain.</summary>
    bool CanMeetOthers { get; }

    /// <summary>What others know this player by. Empty before the first sign-in.</summary>
    string UserId { get; }

    /// <summary>That of the connection; empty for the usual one.</summary>
    string Region { get; }

    /// <summary>The answer to <see cref="PingRegions"/>.</summary>
    IReadOnlyList<RegionPing> Regions { get; }

    /// <summary>Null outside of a room. A player who dropped is listed as away while his seat is kept.</summary>
    RoomView? Room { get; }

    bool IsMaster { get; }

    event Action? Connected;
    event Action<LostCause>? Disconnected;
    event Action? RegionsPinged;
    event Action? Joined;
    event Action<JoinError>? JoinFailed;

    /// <summary>Somebody new, or one who is back.</summary>
    event Action<RoomPlayer>? PlayerEntered;

    /// <summary><see cref="RoomPlayer.IsAway"/> tells whether he may come back.</summary>
    event Action<RoomPlayer>? PlayerLeft;

    event Action<byte, byte[]>? EventReceived;

    /// <summary>The player may soon search: he and others nearby learn of each other, so that <see cref="CanMeetOthers"/> is right from the start.</summary>
    void Greet();

    /// <summary>Without a service on the net this lasts until there is somebody to meet.</summary>
    void Connect(SignIn request);

    void Disconnect();

    void PingRegions();

    /// <param name="otherwise">The room that is made when none fits. Without it <see cref="JoinFailed"/> tells, so that another region can be tried.</param>
    void JoinRandom(RoomFilter filter, RoomPlan? otherwise);

    void JoinOrCreate(string name, RoomPlan plan);

    /// <summary>Takes the old seat in the last room, and connects first if needed.</summary>
    void Rejoin();

    /// <param name="mayReturn">The seat is kept as if the link had been lost.</param>
    void Leave(bool mayReturn);

    void ChangeRoom(bool isOpen, bool isVisible, int keepEmptyMs);

    /// <summary>To the other player in the room. Events arrive in order, or not at all when a link is lost.</summary>
    void Raise(byte code, byte[] data);

    /// <summary>The frame loop calls it.</summary>
    void Pump();
}
