using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Numbers the round's hit boxes, each for good, in the order in which they are first enabled. Both players' games build the same objects in the same order, so a number means the
/// same hit box in both.
/// </summary>
public sealed class DamageReceiverController : MonoSingleton<DamageReceiverController>
{
    private readonly IDCounter ids = new();
    private readonly Dictionary<uint, DamageReceiver> receivers = [];

    /// <summary>That was handed out.</summary>
    public uint LastId => ids.CurId;

    public void Register(DamageReceiver receiver)
    {
        if (receiver.Id == 0) receiver.Id = ids.GetNewId();
        receivers[receiver.Id] = receiver;
    }

    /// <summary>For what lives several times, not as often in both games: the number comes with the new life.</summary>
    public void Renumber(DamageReceiver receiver, uint id)
    {
        receivers.Remove(receiver.Id);
        receivers[receiver.Id = id] = receiver;
    }

    public void Unregister(uint id) => receivers.Remove(id);

    /// <summary>Nothing for one that isn't there.</summary>
    public DamageReceiver? Get(uint id) => receivers.GetValueOrDefault(id);

    protected override void Dispose() { }
}
