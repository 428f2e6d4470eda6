using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Numbers the round's hit boxes in the order in which they are enabled. Both players' games build the same objects in the same order, so a number means the
/// same hit box in both.
/// </summary>
public sealed class DamageReceiverController : MonoSingleton<DamageReceiverController>
{
    private readonly IDCounter ids = new();
    private readonly Dictionary<uint, DamageReceiver> receivers = [];

    public void Register(DamageReceiver receiver) => receivers[receiver.Id = ids.GetNewId()] = receiver;

    public void Unregister(uint id) => receivers.Remove(id);

    public DamageReceiver Get(uint id) => receivers[id];

    protected override void Dispose() { }
}
