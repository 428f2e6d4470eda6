using Kelthorn.Arrows;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Placeholder for a real hit box when this client may not apply damage, usually because the opponent's client is authoritative. Arrows
/// react to the placeholder, but it takes no damage.
/// </summary>
public sealed class FakeDamageReceiver : IDamageReceiver, IDebugLogger
{
    public FakeDamageReceiver(HitSurfaceType surface)
    {
        Surface = surface;
        this.LogDebug("FakeDamageReceiver created");
    }

    public bool DestroysArrow => false;

    public bool StopsArrow => false;

    public HitSurfaceType Surface { get; }

    public uint OwnerId => throw Unknown();

    public Transform Transform => throw Unknown();

    public uint ReceiverId => throw Unknown();

    public float TakeHit(Damage amount, DamageData data, ArrowController? arrow, PostEffect? effect) => 0;

    public void OnArrowHit(ArrowController arrow) { }

    private static NotSupportedException Unknown() => new("Only the authoritative client knows what was hit.");
}
