using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Level;

namespace Kelthorn.Battle;

/// <summary>A hit box that passes all hits on to another one.</summary>
/// <param name="master">The object whose hit box receives the hits.</param>
public sealed class SlaveDamageReceiver(SceneObject master) : Component, IDamageReceiver, INetworkIdentified
{
    private IDamageReceiver? cachedMaster;

    public uint Id { get; set; }

    public IDamageReceiver Master => cachedMaster ??=
        master.Get<IDamageReceiver>() ?? throw new InvalidOperationException($"{master.Path} has no hit box, but {Object.Path} passes hits on to it.");

    public bool DestroysArrow => Master.DestroysArrow;

    public bool StopsArrow => Master.StopsArrow;

    public HitSurfaceType Surface => Master.Surface;

    public uint OwnerId => Master.OwnerId;

    Transform IDamageReceiver.Transform => Master.Transform;

    public uint ReceiverId => Master.ReceiverId;

    public float TakeHit(Damage amount, DamageData data, ArrowController? arrow, PostEffect? effect) => Master.TakeHit(amount, data, arrow, effect);

    public void OnArrowHit(ArrowController arrow) => Master.OnArrowHit(arrow);
}
