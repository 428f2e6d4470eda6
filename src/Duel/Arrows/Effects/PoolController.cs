using Morvek.Common;
using Morvek.Common.Pool;

namespace Kelthorn.Arrows;

/// <summary>
/// Object pools for battle effects, filled in advance to avoid creating objects during a turn. Code that can run after the end of the round
/// must first check whether the pools still exist.
/// </summary>
public sealed class PoolController : SingleBehaviour<PoolController>
{
    public ObjectPool<VisualParticle> Blood { get; private set; } = null!;

    /// <summary>Pool of splinter effects for hits on training dummies, used instead of blood.</summary>
    public ObjectPool<VisualParticle> DummyDamage { get; private set; } = null!;

    public ObjectPool<VisualParticle> ShieldDamage { get; private set; } = null!;

    /// <summary>Pool of dust effects, used when an arrow hits the ground or a wall.</summary>
    public ObjectPool<VisualParticle> Dust { get; private set; } = null!;

    /// <summary>Pool of wood splinter effects, used for broken arrows and damaged obstacles.</summary>
    public ObjectPool<VisualParticle> Splinters { get; private set; } = null!;

    /// <summary>Pool of feather effects, used when a bird is hit.</summary>
    public ObjectPool<VisualParticle> Feathers { get; private set; } = null!;

    /// <summary>Pool of effects for flies that are killed but not skewered by an arrow.</summary>
    public ObjectPool<VisualParticle> FlyRemains { get; private set; } = null!;

    /// <summary>Pool of effects with sparks and metal chips, used when a drone survives a hit.</summary>
    public ObjectPool<VisualParticle> DroneDamage { get; private set; } = null!;

    public ObjectPool<VisualParticle> DroneDestroy { get; private set; } = null!;

    /// <summary>Pool of fire spark effects, used for example where a fire arrow hits the ground.</summary>
    public ObjectPool<VisualParticle> FireSparks { get; private set; } = null!;

    /// <summary>Pool of ice fragment effects, used when ice breaks and where an ice arrow hits the ground.</summary>
    public ObjectPool<VisualParticle> IceDestroy { get; private set; } = null!;

    /// <summary>Pool of effects with flying needles, used where a shard arrow hits.</summary>
    public ObjectPool<VisualParticle> Needles { get; private set; } = null!;

    /// <summary>Pool of fragment effects for the needles of shard arrows, used when a needle breaks.</summary>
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
