using Kelthorn.Multiplayer;
using Kelthorn.Protocol;

namespace Kelthorn.Tools.Online;

/// <summary>Wraps a client's network link and forwards all calls and events. Derived classes can change the messages.</summary>
internal abstract class RelayedLink(IRealtime link) : IRealtime
{
    public event Action? Connected { add => link.Connected += value; remove => link.Connected -= value; }
    public event Action<DisconnectReason>? Disconnected { add => link.Disconnected += value; remove => link.Disconnected -= value; }
    public event Action? RegionsPinged { add => link.RegionsPinged += value; remove => link.RegionsPinged -= value; }
    public event Action? Joined { add => link.Joined += value; remove => link.Joined -= value; }
    public event Action<JoinError>? JoinFailed { add => link.JoinFailed += value; remove => link.JoinFailed -= value; }
    public event Action<RoomPlayer>? PlayerEntered { add => link.PlayerEntered += value; remove => link.PlayerEntered -= value; }
    public event Action<RoomPlayer>? PlayerLeft { add => link.PlayerLeft += value; remove => link.PlayerLeft -= value; }
    public virtual event Action<byte, byte[]>? EventReceived { add => link.EventReceived += value; remove => link.EventReceived -= value; }

    public LinkState State => link.State;

    public bool CanMeetOthers => link.CanMeetOthers;

    public string UserId => link.UserId;

    public string Region => link.Region;

    public IReadOnlyList<RegionPing> Regions => link.Regions;

    public RoomView? Room => link.Room;

    public bool IsMaster => link.IsMaster;

    public void AnnouncePresence() => link.AnnouncePresence();

    public void Connect(SignIn request) => link.Connect(request);

    public void Disconnect() => link.Disconnect();

    public void PingRegions() => link.PingRegions();

    public void JoinRandom(RoomFilter filter, RoomPlan? otherwise) => link.JoinRandom(filter, otherwise);

    public void JoinOrCreate(string name, RoomPlan plan) => link.JoinOrCreate(name, plan);

    public void Rejoin() => link.Rejoin();

    public void Leave(bool mayReturn) => link.Leave(mayReturn);

    public void ChangeRoom(bool isOpen, bool isVisible, int keepEmptyMs) => link.ChangeRoom(isOpen, isVisible, keepEmptyMs);

    public virtual void Raise(byte code, byte[] data) => link.Raise(code, data);

    public virtual void Pump() => link.Pump();

    public virtual ValueTask DisposeAsync() => link.DisposeAsync();
}
