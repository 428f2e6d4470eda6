using Kelthorn.Multiplayer;
using Kelthorn.Protocol;

namespace Kelthorn.Tests.Multiplayer;

/// <summary>
/// One end of a simulated connection between two players. The players are matched as soon as both have joined a room, even if the room
/// names differ. A test gives one end to the game and uses the other to act as the opponent.
/// </summary>
public sealed class PairedLink : IRealtime
{
    private readonly Queue<Action> inbox = new();
    private PairedLink other = null!;
    private RoomPlan? plan;
    private bool isAway;

    private PairedLink(int seat) => Seat = seat;

    public event Action? Connected;
    public event Action<DisconnectReason>? Disconnected;
    public event Action? RegionsPinged;
    public event Action? Joined;
    public event Action<JoinError>? JoinFailed;
    public event Action<RoomPlayer>? PlayerEntered;
    public event Action<RoomPlayer>? PlayerLeft;
    public event Action<byte, byte[]>? EventReceived;

    public int Seat { get; }

    public LinkState State { get; private set; }

    public bool CanMeetOthers { get; set; } = true;

    /// <summary>Whether the service and all other players are unreachable. Connection attempts then never complete.</summary>
    public bool IsAlone { get; set; }

    public string UserId => $"player{Seat}";

    public string Region => "";

    public IReadOnlyList<RegionPing> Regions { get; set; } = [];

    /// <summary>Filter for events sent from this end. An event is lost if the function returns false.</summary>
    public Func<byte[], bool> DeliversEvent { get; set; } = static _ => true;

    public RoomView? Room => State != LinkState.InRoom
        ? null
        : new(RoomName, IsOpen: false, IsVisible: false, MasterSeat: 1, [.. Players.OrderBy(static player => player.Seat)], Revision: 0);

    public bool IsMaster => State == LinkState.InRoom && Seat == 1;

    public string RoomName { get; private set; } = "";

    private RoomPlayer Self => new(Seat, UserId, isAway);

    private IEnumerable<RoomPlayer> Players => other.State == LinkState.InRoom || other.isAway ? [Self, other.Self] : [Self];

    /// <summary>Creates both ends of a connection. The first player stands on the left.</summary>
    public static (PairedLink First, PairedLink Second) Create()
    {
        var (first, second) = (new PairedLink(1), new PairedLink(2));
        (first.other, second.other) = (second, first);
        return (first, second);
    }

    public void AnnouncePresence() { }

    public void Connect(SignIn request)
    {
        State = LinkState.Connecting;
        if (IsAlone) return;
        inbox.Enqueue(() =>
        {
            State = LinkState.Ready;
            Connected?.Invoke();
        });
    }

    public void Disconnect() => inbox.Enqueue(() => GoOffline(DisconnectReason.ByPlayer));

    /// <summary>Breaks the connection, as a timeout would. <see cref="Rejoin"/> restores it.</summary>
    public void LoseConnection() => inbox.Enqueue(() => GoOffline(DisconnectReason.TimedOut));

    public void PingRegions() => inbox.Enqueue(() => RegionsPinged?.Invoke());

    public void JoinRandom(RoomFilter filter, RoomPlan? otherwise)
    {
        if (otherwise is null) inbox.Enqueue(() => JoinFailed?.Invoke(JoinError.NoMatch));
        else JoinOrCreate("paired", otherwise);
    }

    public void JoinOrCreate(string name, RoomPlan plan)
    {
        (RoomName, this.plan) = (name, plan);
        inbox.Enqueue(EnterRoom);
    }

    public void Rejoin()
    {
        State = LinkState.Connecting;
        if (!IsAlone) inbox.Enqueue(EnterRoom);
    }

    public void Leave(bool mayReturn) => inbox.Enqueue(() =>
    {
        if (State != LinkState.InRoom) return;
        LeaveRoom(mayReturn);
        State = LinkState.Ready;
    });

    public void ChangeRoom(bool isOpen, bool isVisible, int keepEmptyMs) { }

    public void Raise(byte code, byte[] data)
    {
        byte[] copy = [.. data];
        if (State != LinkState.InRoom || !DeliversEvent(copy)) return;
        other.inbox.Enqueue(() =>
        {
            if (other.State == LinkState.InRoom) other.EventReceived?.Invoke(code, copy);
        });
    }

    public void Pump()
    {
        for (int count = inbox.Count; count > 0; count--) inbox.Dequeue()();
    }

    public ValueTask DisposeAsync()
    {
        GoOffline(DisconnectReason.ByPlayer);
        return default;
    }

    private void EnterRoom()
    {
        (State, isAway) = (LinkState.InRoom, false);
        Joined?.Invoke();
        other.inbox.Enqueue(() =>
        {
            if (other.State == LinkState.InRoom) other.PlayerEntered?.Invoke(Self);
        });
    }

    private void GoOffline(DisconnectReason cause)
    {
        if (State == LinkState.Offline) return;
        if (State == LinkState.InRoom) LeaveRoom(mayReturn: cause == DisconnectReason.TimedOut);
        State = LinkState.Offline;
        Disconnected?.Invoke(cause);
    }

    private void LeaveRoom(bool mayReturn)
    {
        isAway = mayReturn && plan is { KeepPlayerMs: > 0 };
        other.inbox.Enqueue(() =>
        {
            if (other.State == LinkState.InRoom) other.PlayerLeft?.Invoke(Self);
        });
    }
}
