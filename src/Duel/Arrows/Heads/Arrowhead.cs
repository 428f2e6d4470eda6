using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>What one kind of arrow does: its damage, its effects, its sounds. The <see cref="ArrowController"/> says when.</summary>
public abstract class Arrowhead
{
    private Random? random;

    protected Arrowhead(ArrowController arrow)
    {
        Arrow = arrow;
        foreach (var listener in arrow.Object.GetAll<IArrowHitListener>()) HitReceived += listener.OnHit;
    }

    public event Action<HitInfo, IDamageReceiver>? HitReceived;

    /// <summary>While not, only what its tip meets can end its flight.</summary>
    public bool StopsArrow { get; protected set; } = true;

    /// <summary>Splinters are left of it when it is destroyed.</summary>
    public virtual bool LeavesSplinters => true;

    /// <summary>While it flies, effects on archers don't count down: it has to find them as they were when it was shot.</summary>
    public virtual bool HoldsEffects => false;

    /// <summary>It flies, and is going to fall apart into others.</summary>
    public virtual bool WillSplit => false;

    public abstract ArrowheadType Type { get; }

    /// <summary>It leaves this on an archer, once.</summary>
    public virtual PostEffect? Effect => null;

    /// <summary>The health that a shot can bring its shooter.</summary>
    public virtual float MaxHealing => 0;

    protected ArrowController Arrow { get; }

    /// <summary>For what must not depend on how many pictures were drawn. Once it flies.</summary>
    protected Random Random => random ??= RoundController.I.CreateRandom(Arrow.Id);

    /// <summary>The only list of kinds.</summary>
    /// <param name="type">Its kind.</param>
    /// <param name="arrow">Whose head it is.</param>
    /// <param name="bowDamage">What the shooter's bow adds.</param>
    /// <param name="numbers">Of the arrow's level.</param>
    public static Arrowhead Create(ArrowheadType type, ArrowController arrow, float bowDamage, ArrowheadParams numbers) => type switch
    {
        ArrowheadType.Fire => new FireArrowhead(arrow, bowDamage, numbers),
        ArrowheadType.Cluster => new ClusterArrowhead(arrow, bowDamage, numbers),
        ArrowheadType.Bomb => new BombArrowhead(arrow, bowDamage, numbers),
        ArrowheadType.Ice => new IceArrowhead(arrow, bowDamage, numbers),
        ArrowheadType.Tesla => new TeslaArrowhead(arrow, bowDamage, numbers),
        ArrowheadType.Arc => new ArcArrowhead(arrow, bowDamage, numbers),
        ArrowheadType.Sword => new SwordArrowhead(arrow, bowDamage, numbers),
        ArrowheadType.Laser => new LaserArrowhead(arrow, bowDamage, numbers),
        ArrowheadType.Shard => new ShardArrowhead(arrow, bowDamage, numbers),
        ArrowheadType.Acid => new AcidArrowhead(arrow, bowDamage, numbers),
        ArrowheadType.Vampire => new VampireArrowhead(arrow, bowDamage, numbers),
        ArrowheadType.Dispel => new DispelArrowhead(arrow, bowDamage, numbers),
        ArrowheadType.Ghost => new GhostArrowhead(arrow, bowDamage, numbers),
        // Kinds without a head of their own fly, hit and hurt like the plain arrow.
        _ when ArrowheadParams.KindOf(type) is not null => new DefaultArrowhead(arrow, type, bowDamage, numbers),
        _ => throw new UnsupportedValueException(type),
    };

    /// <summary>How it finds what it hits.</summary>
    /// <param name="root">The arrow's middle.</param>
    /// <param name="tip">Of the arrow.</param>
    /// <param name="tail">Of the arrow.</param>
    public virtual ArrowHitDetector CreateDetector(Transform root, Transform tip, Transform tail) => new DefaultArrowHitDetector(root, tip, tail);

    /// <summary>The health that all hits of a shot together can cost one archer, with whatever it falls apart into. Another player's game isn't believed more.</summary>
    /// <param name="head">How much more a hit on the head counts.</param>
    public abstract float GetMaxDamage(float head);

    /// <summary>What its shaft touches there doesn't end its flight.</summary>
    public virtual bool CutsThrough(Hit contact) => false;

    /// <summary>What it costs a shield that holds it off.</summary>
    public virtual float GetShieldLoss(float damage) => damage;

    /// <summary>Whether the archer behind the shield feels the blow.</summary>
    /// <param name="effect">That comes with it.</param>
    public virtual bool IsFeltThroughShield(PostEffect? effect) => true;

    public float ProcessHit(HitInfo info, IDamageReceiver receiver)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(HitReceived)) listener(info, receiver);
        return OnHit(info, receiver);
    }

    public virtual void OnLaunch() { }

    /// <summary>In every fixed step, also before the shot.</summary>
    public virtual void OnStep(float seconds) { }

    public virtual void OnDeflected() { }

    /// <summary>The flight is over, however it ended.</summary>
    public virtual void OnFinished() { }

    public virtual void OnOutOfBounds(Vector2 direction, float speed) { }

    /// <param name="info">The hit.</param>
    /// <param name="sound">The usual one if there is none.</param>
    protected static void ShowHit(HitInfo info, string? sound = null)
    {
        SoundManager.PlaySound(sound ?? (info.IsHitBox ? "WisplingHitDefault" : "ArrowHit"), info.Point);
        if (info.IsLevel) VisualParticle.SpawnToward(PoolController.I.Dust, info.Point, info.Normal);
        if (info.IsObst && info.Type == HitSurfaceType.Resistant) VisualParticle.SpawnToward(PoolController.I.Splinters, info.Point, info.Normal);
    }

    /// <summary>Whose body it has hit; the other player's game knows only the place.</summary>
    protected static Archer FindArcher(HitInfo info)
    {
        var round = RoundController.I;
        return round.GetArchers(Side.Left).Concat(round.GetArchers(Side.Right)).MinBy(archer => Vector2.Distance(archer.Body.Position, info.Point))!;
    }

    /// <returns>The damage done.</returns>
    protected abstract float OnHit(HitInfo info, IDamageReceiver receiver);

    /// <summary>What arrow and bow do together.</summary>
    protected static float BaseDamage(ArrowheadParams numbers, float bowDamage) => Math.Max(0, numbers.ArrowDamage + bowDamage);

    protected static DamageData Push(HitInfo info, DamageKind kind) => new(info.Point.X, info.Point.Y, info.Dir.X, info.Dir.Y, info.Speed, kind);
}
