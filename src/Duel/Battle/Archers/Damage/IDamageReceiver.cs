using Kelthorn.Arrows;
using Kelthorn.Engine;

namespace Kelthorn.Battle;

/// <summary>Something that can be hit, for example by arrows or explosions.</summary>
public interface IDamageReceiver
{
    /// <summary>Whether an arrow is destroyed when it hits this object.</summary>
    bool DestroysArrow { get; }

    /// <summary>Whether an arrow that only grazes this object bounces off. Otherwise, it flies on.</summary>
    bool StopsArrow { get; }

    HitSurfaceType Surface { get; }

    /// <summary>ID of the obstacle that this hit box belongs to. Only available for <see cref="HitSurfaceType.Weak"/> surfaces.</summary>
    uint OwnerId { get; }

    Transform Transform { get; }

    /// <summary>ID from the <see cref="DamageReceiverController"/>, which is the same on both clients. 0 if there is none.</summary>
    uint ReceiverId { get; }

    /// <summary>Applies a hit's damage and status effect to this object.</summary>
    /// <param name="amount">Damage of the hit.</param>
    /// <param name="data">Position, force and source of the hit.</param>
    /// <param name="arrow">The arrow that caused the hit, or null if it had another cause.</param>
    /// <param name="effect">Status effect that the hit adds to an archer, or null.</param>
    /// <returns>The damage dealt.</returns>
    float TakeHit(Damage amount, DamageData data, ArrowController? arrow, PostEffect? effect);

    /// <summary>Called when an arrow grazes this object without sticking in it.</summary>
    void OnArrowHit(ArrowController arrow);
}
