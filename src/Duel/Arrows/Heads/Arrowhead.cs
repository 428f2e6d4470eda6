using System.Numerics;
using Kelthorn.Battle;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>What one kind of arrow does: its damage, its effects, its sounds. The <see cref="ArrowController"/> says when.</summary>
public abstract class Arrowhead
{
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

    public abstract ArrowheadType Type { get; }

    protected ArrowController Arrow { get; }

    /// <param name="type">Its kind.</param>
    /// <param name="arrow">Whose head it is.</param>
    /// <param name="bowDamage">What the shooter's bow adds.</param>
    /// <param name="numbers">Of the arrow's level.</param>
    public static Arrowhead Create(ArrowheadType type, ArrowController arrow, float bowDamage, ArrowheadParams numbers) => type switch
    {
        ArrowheadType.Empty => new DefaultArrowhead(arrow, type, bowDamage, numbers),
        ArrowheadType.Ghost => new GhostArrowhead(arrow, bowDamage, numbers),
        // Kinds without a head of their own fly, hit and hurt like the plain arrow.
        > ArrowheadType.Empty and < ArrowheadType.Ghost => new DefaultArrowhead(arrow, type, bowDamage, numbers),
        _ => throw new UnsupportedValueException(type),
    };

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

    /// <returns>The damage done.</returns>
    protected abstract float OnHit(HitInfo info, IDamageReceiver receiver);

    /// <summary>What arrow and bow do together.</summary>
    protected static float BaseDamage(ArrowheadParams numbers, float bowDamage) => Math.Max(0, numbers.ArrowDamage + bowDamage);

    protected static DamageData Push(HitInfo info, DamageKind kind) => new(info.Point.X, info.Point.Y, info.Dir.X, info.Dir.Y, info.Speed, kind);
}
