using Kelthorn.Multiplayer;
using Kelthorn.Protocol;

namespace Kelthorn.Tools.Online;

/// <summary>A link on which messages are lost, come twice or too late, and which tears now and then.</summary>
internal sealed class BadLink : IRealtime
{
    private const double Lost = 0.02, Doubled = 0.02, Late = 0.02, Torn = 0.002;

    private readonly TornWire wire;
    private readonly RealtimeClient link;
    private readonly Random random;
    private byte[]? held;
    private bool isBad;

    public BadLink(BattleJob job)
    {
        random = new(2 * job.Seed + job.Player);
        wire = new(job.Service);
        link = Duelist.Connect(wire.Address);
    }

    public event Action? Connected { add => link.Connected += value; remove => link.Connected -= value; }
    public event Action<LostCause>? Disconnected { add => link.Disconnected += value; remove => link.Disconnected -= value; }
    public event Action? RegionsPinged { add => link.RegionsPinged += value; remove => link.RegionsPinged -= value; }
    public event Action? Joined { add => link.Joined += value; remove => link.Joined -= value; }
    public event Action<JoinError>? JoinFailed { add => link.JoinFailed += value; remove => link.JoinFailed -= value; }
    public event Action<RoomPlayer>? PlayerEntered { add => link.PlayerEntered += value; remove => link.PlayerEntered -= value; }
    public event Action<RoomPlayer>? PlayerLeft { add => link.PlayerLeft += value; remove => link.PlayerLeft -= value; }
    public event Action? Left { add => link.Left += value; remove => link.Left -= value; }
    public event Action<byte, byte[]>? EventReceived { add => link.EventReceived += value; remove => link.EventReceived -= value; }

    public LinkState State => link.State;

    public bool CanMeetOthers => link.CanMeetOthers;

    public string UserId => link.UserId;

    public string Region => link.Region;

    public IReadOnlyList<RegionPing> Regions => link.Regions;

    public RoomView? Room => link.Room;

    public bool IsMaster => link.IsMaster;

    /// <summary>Until now it was a good one.</summary>
    public void Begin() => isBad = true;

    public void Raise(byte code, byte[] data)
    {
        double fate = isBad ? random.NextDouble() : 1;
        if ((fate -= Torn) < 0) wire.Tear();
        if ((fate -= Lost) < 0) return;
        if ((fate -= Late) < 0 && held is null)
        {
            held = data;
            return;
        }
        link.Raise(code, data);
        if ((fate -= Doubled) < 0) link.Raise(code, data);
        if (held is null) return;
        link.Raise(code, held);
        held = null;
    }

    public void Connect(SignIn request) => link.Connect(request);

    public void Disconnect() => link.Disconnect();

    public void PingRegions() => link.PingRegions();

    public void JoinRandom(RoomFilter filter, RoomPlan? otherwise) => link.JoinRandom(filter, otherwise);

    public void JoinOrCreate(string name, RoomPlan plan) => link.JoinOrCreate(name, plan);

    public void Rejoin() => link.Rejoin();

    public void Leave(bool mayReturn) => link.Leave(mayReturn);

    public void ChangeRoom(bool isOpen, bool isVisible, int keepEmptyMs) => link.ChangeRoom(isOpen, isVisible, keepEmptyMs);

    public void Pump() => link.Pump();

    public async ValueTask DisposeAsync()
    {
        await link.DisposeAsync();
        wire.Dispose();
    }
}
