using Kelthorn.Multiplayer;
using Kelthorn.Protocol;

namespace Kelthorn.Tests.Multiplayer;

/// <summary>Two ends that meet as soon as both are in a room, whatever it is called. A test hands one to the game and is the other player itself.</summary>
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

    /// <summary>There is nobody to meet, so the way to a service isn't found.</summary>
    public bool IsAlone { get; set; }

    public string UserId => $"player{Seat}";

    public string Region => "";

    public IReadOnlyList<RegionPing> Regions { get; set; } = [];

    /// <summary>Events on their way to the other end: true lets one pass, false loses it.</summary>
    public Func<byte[], bool> Passes { get; set; } = static _ => true;

    public RoomView? Room => State != LinkState.InRoom ? null : new(RoomName, IsOpen: false, IsVisible: false, MasterSeat: 1, [.. Players.OrderBy(static player => player.Seat)], Revision: 0);

    public bool IsMaster => State == LinkState.InRoom && Seat == 1;

    public string RoomName { get; private set; } = "";

    private RoomPlayer Me => new(Seat, UserId, isAway);

    private IEnumerable<RoomPlayer> Players => other.State == LinkState.InRoom || other.isAway ? [Me, other.Me] : [Me];

    /// <summary>The first has the left side.</summary>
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
        inbox.Enqueue(() => { State = LinkState.Ready; Connected?.Invoke(); });
    }

    public void Disconnect() => inbox.Enqueue(() => End(DisconnectReason.ByPlayer));

    /// <summary>The link breaks; <see cref="Rejoin"/> mends it.</summary>
    public void Tear() => inbox.Enqueue(() => End(DisconnectReason.TimedOut));

    public void PingRegions() => inbox.Enqueue(() => RegionsPinged?.Invoke());

    public void JoinRandom(RoomFilter filter, RoomPlan? otherwise)
    {
        if (otherwise is null) inbox.Enqueue(() => JoinFailed?.Invoke(JoinError.NoMatch));
        else JoinOrCreate("paired", otherwise);
    }

    public void JoinOrCreate(string name, RoomPlan plan)
    {
        (RoomName, this.plan) = (name, plan);
        inbox.Enqueue(Enter);
    }

    public void Rejoin()
    {
        State = LinkState.Connecting;
        if (!IsAlone) inbox.Enqueue(Enter);
    }

    public void Leave(bool mayReturn) => inbox.Enqueue(() =>
    {
        if (State != LinkState.InRoom) return;
        Go(mayReturn);
        State = LinkState.Ready;
    });

    public void ChangeRoom(bool isOpen, bool isVisible, int keepEmptyMs) { }

    public void Raise(byte code, byte[] data)
    {
        byte[] copy = [.. data];
        if (State == LinkState.InRoom && Passes(copy)) other.inbox.Enqueue(() => { if (other.State == LinkState.InRoom) other.EventReceived?.Invoke(code, copy); });
    }

    public void Pump()
    {
        for (int count = inbox.Count; count > 0; count--) inbox.Dequeue()();
    }

    public ValueTask DisposeAsync()
    {
        End(DisconnectReason.ByPlayer);
        return default;
    }

    private void Enter()
    {
        (State, isAway) = (LinkState.InRoom, false);
        Joined?.Invoke();
        other.inbox.Enqueue(() => { if (other.State == LinkState.InRoom) other.PlayerEntered?.Invoke(Me); });
    }

    private void End(DisconnectReason cause)
    {
        if (State == LinkState.Offline) return;
        if (State == LinkState.InRoom) Go(mayReturn: cause == DisconnectReason.TimedOut);
        State = LinkState.Offline;
        Disconnected?.Invoke(cause);
    }

    private void Go(bool mayReturn)
    {
        isAway = mayReturn && plan is { KeepPlayerMs: > 0 };
        other.inbox.Enqueue(() => { if (other.State == LinkState.InRoom) other.PlayerLeft?.Invoke(Me); });
    }
}
