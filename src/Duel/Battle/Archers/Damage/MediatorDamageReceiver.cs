using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>A hit box that passes all hits on to the obstacle it belongs to.</summary>
public sealed class MediatorDamageReceiver : DamageReceiver
{
    private IObstacleDamageReceiver receiver = null!;
    private int originalLayer;

    public IObstacle Owner { get; private set; } = null!;

    public Collider? Collider { get; private set; }

    public override bool DestroysArrow => Owner.DestroysArrow;

    public override bool StopsArrow => Owner.StopsArrow;

    public override HitSurfaceType Surface => Owner.Surface;

    public override uint OwnerId => Owner.Id;

    protected override BitMask AcceptedKinds => Owner.AcceptedDamageKinds;

    /// <summary>Initialises the hit box. Called once, when its obstacle is created.</summary>
    public void Init(IObstacle owner)
    {
        receiver = owner.DamageReceiver;
        Owner = owner;
        Collider = Get<Collider>();
        originalLayer = Object.Layer;
    }

    /// <summary>Sets whether raycasts pass through the hit box.</summary>
    public void SetIgnoreRaycast(bool on) => Object.Layer = on ? GameLayers.IgnoreRaycast : originalLayer;

    public override void OnArrowHit(ArrowController arrow) => receiver.OnArrowHit(arrow);

    protected override float ApplyHit(Damage amount, DamageData data, ArrowController? arrow, PostEffect? effect) =>
        receiver.TakeDamage(amount, data, arrow, effect);
}
