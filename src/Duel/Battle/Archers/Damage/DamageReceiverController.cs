using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Assigns IDs to the hit boxes of a round, in the order they are first enabled. Both clients create the same objects in the same order, so
/// an ID refers to the same hit box on both.
/// </summary>
public sealed class DamageReceiverController : MonoSingleton<DamageReceiverController>
{
    private readonly IDCounter ids = new();
    private readonly Dictionary<uint, DamageReceiver> receivers = [];

    /// <summary>The most recently assigned ID.</summary>
    public uint LastId => ids.CurId;

    public void Register(DamageReceiver receiver)
    {
        if (receiver.Id == 0) receiver.Id = ids.GetNewId();
        receivers[receiver.Id] = receiver;
    }

    /// <summary>
    /// Replaces the ID of a hit box. Needed for pooled objects such as birds, because the two clients may create different numbers
    /// of them.
    /// </summary>
    public void Renumber(DamageReceiver receiver, uint id)
    {
        receivers.Remove(receiver.Id);
        receiver.Id = id;
        receivers[id] = receiver;
    }

    public void Unregister(uint id) => receivers.Remove(id);

    /// <summary>Returns the hit box with the given ID, or null if there is none.</summary>
    public DamageReceiver? Get(uint id) => receivers.GetValueOrDefault(id);

    protected override void Dispose() { }
}
