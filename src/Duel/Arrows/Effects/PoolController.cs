using Morvek.Common;
using Morvek.Common.Pool;

namespace Kelthorn.Arrows;

/// <summary>
/// Keeps the effects of a battle ready, so that nothing has to be made during a turn. Whoever wants one after the round may be over asks first whether this
/// still exists.
/// </summary>
public sealed class PoolController : SingleBehaviour<PoolController>
{
    public ObjectPool<VisualParticle> Blood { get; private set; } = null!;

    /// <summary>In place of blood, where dolls are shot at.</summary>
    public ObjectPool<VisualParticle> DummyDamage { get; private set; } = null!;

    public ObjectPool<VisualParticle> ShieldDamage { get; private set; } = null!;

    /// <summary>Off the ground and off walls.</summary>
    public ObjectPool<VisualParticle> Dust { get; private set; } = null!;

    /// <summary>Of an arrow that breaks or glances off.</summary>
    public ObjectPool<VisualParticle> Splinters { get; private set; } = null!;

    /// <summary>Of a bird that was hit.</summary>
    public ObjectPool<VisualParticle> Feathers { get; private set; } = null!;

    /// <summary>Of a fly that doesn't stay on its arrow.</summary>
    public ObjectPool<VisualParticle> FlyRemains { get; private set; } = null!;

    /// <summary>Of a drone that is hit and holds.</summary>
    public ObjectPool<VisualParticle> DroneDamage { get; private set; } = null!;

    public ObjectPool<VisualParticle> DroneDestroy { get; private set; } = null!;

    /// <summary>Where a fire arrow hits.</summary>
    public ObjectPool<VisualParticle> FireSparks { get; private set; } = null!;

    /// <summary>Of ice that bursts, and where an ice arrow hits.</summary>
    public ObjectPool<VisualParticle> IceDestroy { get; private set; } = null!;

    /// <summary>Where a shard arrow bursts or hits.</summary>
    public ObjectPool<VisualParticle> Needles { get; private set; } = null!;

    /// <summary>What is left of one that has flown off.</summary>
    public ObjectPool<VisualParticle> NeedleBits { get; private set; } = null!;

    public ObjectPool<SpreadController> FireSpreads { get; private set; } = null!;

    public ObjectPool<SpreadController> IceSpreads { get; private set; } = null!;

    public ObjectPool<TeslaSphere> TeslaSpheres { get; private set; } = null!;

    public ObjectPool<TeslaDischarge> TeslaDischarges { get; private set; } = null!;

    protected override void Construct()
    {
        Blood = Fill(EffectTemplates.Blood, 2);
        DummyDamage = Fill(EffectTemplates.DummyDamage, 2);
        ShieldDamage = Fill(EffectTemplates.ShieldDamage, 2);
        Dust = Fill(EffectTemplates.Dust, 2);
        Splinters = Fill(EffectTemplates.Splinters, 2);
        Feathers = Fill(EffectTemplates.Feathers, 2);
        FlyRemains = Fill(EffectTemplates.FlyRemains, 1);
        DroneDamage = Fill(EffectTemplates.DroneDamage, 1);
        DroneDestroy = Fill(EffectTemplates.DroneDestroy, 1);
        FireSparks = Fill(EffectTemplates.FireSparks, 1);
        IceDestroy = Fill(EffectTemplates.IceDestroy, 2);
        Needles = Fill(EffectTemplates.Needles, 1);
        NeedleBits = Fill(EffectTemplates.NeedleBits, 5);
        FireSpreads = Fill(() => SpreadController.Create(SpreadKind.Fire, Transform), 1);
        IceSpreads = Fill(() => SpreadController.Create(SpreadKind.Ice, Transform), 1);
        TeslaSpheres = Fill(() => TeslaSphere.Create(Transform), 1);
        TeslaDischarges = Fill(() => TeslaDischarge.Create(Transform), 1);
    }

    protected override void CleanUp() { }

    private ObjectPool<VisualParticle> Fill(string path, int count) => Fill(() => VisualParticle.Create(Transform, path), count);

    private static ObjectPool<T> Fill<T>(Func<T> create, int count) where T : class, IPoolable
    {
        var pool = new ObjectPool<T>(create);
        pool.Precreate(count);
        return pool;
    }
}
