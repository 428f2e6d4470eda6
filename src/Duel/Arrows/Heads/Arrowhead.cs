using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>
/// Base class for the behaviour of an arrow type, including its damage, effects and sounds. <see cref="ArrowController"/> calls its methods
/// before, during and after the flight.
/// </summary>
public abstract class Arrowhead
{
    private Random? random;

    protected Arrowhead(ArrowController arrow)
    {
        Arrow = arrow;
        foreach (var listener in arrow.Object.GetAll<IArrowHitListener>()) HitReceived += listener.OnHit;
    }

    /// <summary>Raised when the arrow hits something, before any damage is done.</summary>
    public event Action<HitInfo, IDamageReceiver>? HitReceived;

    /// <summary>
    /// Whether the arrow glances off objects that its shaft touches, or that its tip hits too slowly to pierce. If false, only hits with
    /// the tip count, at any speed.
    /// </summary>
    public bool StopsArrow { get; protected set; } = true;

    /// <summary>Whether the arrow leaves splinters when it is destroyed in flight.</summary>
    public virtual bool LeavesSplinters => true;

    /// <summary>
    /// Whether status effects keep all their remaining turns if a turn ends while this arrow is in flight. This lets the dispel arrow
    /// transfer them unchanged.
    /// </summary>
    public virtual bool PausesEffects => false;

    /// <summary>Whether the arrow is in flight and has yet to split into several arrows.</summary>
    public virtual bool WillSplit => false;

    public abstract ArrowheadType Type { get; }

    /// <summary>Status effect that the arrow can cause, or null if there is none.</summary>
    public virtual PostEffect? Effect => null;

    /// <summary>Maximum health that a shot can restore to its shooter.</summary>
    public virtual float MaxHealing => 0;

    protected ArrowController Arrow { get; }

    /// <summary>
    /// Random number generator that produces the same numbers on both clients. Only available after the launch, because its seed depends on
    /// the arrow's ID.
    /// </summary>
    protected Random Random => random ??= RoundController.I.CreateRandom(Arrow.Id);

    /// <summary>Creates the arrowhead for an arrow type.</summary>
    /// <param name="type">Type of the arrow.</param>
    /// <param name="arrow">The arrow that the arrowhead belongs to.</param>
    /// <param name="bowDamage">Bow damage of the shooter.</param>
    /// <param name="parameters">Parameters for the arrow's upgrade level.</param>
    public static Arrowhead Create(ArrowheadType type, ArrowController arrow, float bowDamage, ArrowheadParams parameters) => type switch
    {
        ArrowheadType.Fire => new FireArrowhead(arrow, bowDamage, parameters),
        ArrowheadType.Cluster => new ClusterArrowhead(arrow, bowDamage, parameters),
        ArrowheadType.Bomb => new BombArrowhead(arrow, bowDamage, parameters),
        ArrowheadType.Ice => new IceArrowhead(arrow, bowDamage, parameters),
        ArrowheadType.Tesla => new TeslaArrowhead(arrow, bowDamage, parameters),
        ArrowheadType.Arc => new ArcArrowhead(arrow, bowDamage, parameters),
        ArrowheadType.Sword => new SwordArrowhead(arrow, bowDamage, parameters),
        ArrowheadType.Laser => new LaserArrowhead(arrow, bowDamage, parameters),
        ArrowheadType.Shard => new ShardArrowhead(arrow, bowDamage, parameters),
        ArrowheadType.Acid => new AcidArrowhead(arrow, bowDamage, parameters),
        ArrowheadType.Vampire => new VampireArrowhead(arrow, bowDamage, parameters),
        ArrowheadType.Dispel => new DispelArrowhead(arrow, bowDamage, parameters),
        ArrowheadType.Ghost => new GhostArrowhead(arrow, bowDamage, parameters),
        // Types without a class of their own behave like the plain arrow.
        _ when ArrowheadParams.GetOtherType(type) is not null => new DefaultArrowhead(arrow, type, bowDamage, parameters),
        _ => throw new UnsupportedValueException(type),
    };

    /// <summary>Creates the arrow's hit detector.</summary>
    /// <param name="root">Centre of the arrow.</param>
    /// <param name="tip">Tip of the arrow.</param>
    /// <param name="tail">Rear end of the shaft.</param>
    public virtual ArrowHitDetector CreateDetector(Transform root, Transform tip, Transform tail) => new DefaultArrowHitDetector(root, tip, tail);

    /// <summary>
    /// Returns the maximum damage that a shot can do to one archer, including all arrows or needles that the arrow splits into. Higher
    /// damage reported by the opponent's client is rejected.
    /// </summary>
    /// <param name="headFactor">Damage multiplier for headshots.</param>
    public abstract float GetMaxDamage(float headFactor);

    /// <summary>Returns whether the arrow flies on after this contact instead of sticking or glancing off.</summary>
    public virtual bool CutsThrough(Hit contact) => false;

    /// <summary>Returns how much shield health a hit removes.</summary>
    /// <param name="damage">Damage of the hit.</param>
    public virtual float GetShieldLoss(float damage) => damage;

    /// <summary>Returns whether an archer reacts when this arrow hits their shield.</summary>
    /// <param name="effect">Status effect of the hit, or null if there is none.</param>
    public virtual bool IsFeltThroughShield(PostEffect? effect) => true;

    /// <summary>Notifies the listeners of a hit and then applies it.</summary>
    /// <returns>The damage dealt.</returns>
    public float ProcessHit(HitInfo info, IDamageReceiver receiver)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(HitReceived)) listener(info, receiver);
        return OnHit(info, receiver);
    }

    public virtual void OnLaunch() { }

    /// <summary>Called every fixed step, even before the shot.</summary>
    public virtual void OnStep(float seconds) { }

    public virtual void OnDeflected() { }

    /// <summary>Called when the flight has ended for any reason.</summary>
    public virtual void OnFinished() { }

    public virtual void OnOutOfBounds(Vector2 direction, float speed) { }

    /// <summary>Plays the sound and the particle effects of a hit.</summary>
    /// <param name="info">The hit.</param>
    /// <param name="sound">Name of the sound, or null for the default sound.</param>
    protected static void ShowHit(HitInfo info, string? sound = null)
    {
        SoundManager.PlaySound(sound ?? (info.IsHitBox ? "WisplingHitDefault" : "ArrowHit"), info.Point);
        if (info.IsLevel) VisualParticle.SpawnToward(PoolController.I.Dust, info.Point, info.Normal);
        if (info.IsObst && info.Type == HitSurfaceType.Resistant)
            VisualParticle.SpawnToward(PoolController.I.Splinters, info.Point, info.Normal);
    }

    /// <summary>Returns the archer closest to a hit. The opponent's client only receives the position of a hit, not its target.</summary>
    protected static Archer FindArcher(HitInfo info)
    {
        var round = RoundController.I;
        return round.GetArchers(Side.Left).Concat(round.GetArchers(Side.Right)).MinBy(archer => Vector2.Distance(archer.Body.Position, info.Point))!;
    }

    /// <summary>Applies a hit to its target.</summary>
    /// <returns>The damage dealt.</returns>
    protected abstract float OnHit(HitInfo info, IDamageReceiver receiver);

    /// <summary>Returns the combined damage of the arrow and the bow, which is never negative.</summary>
    protected static float BaseDamage(ArrowheadParams parameters, float bowDamage) => Math.Max(0, parameters.ArrowDamage + bowDamage);

    /// <summary>Creates the damage data for a hit that pushes its target in the arrow's direction of flight.</summary>
    protected static DamageData CreateDamageData(HitInfo info, DamageKind kind) => new(info.Point.X, info.Point.Y, info.Dir.X, info.Dir.Y, info.Speed, kind);
}
