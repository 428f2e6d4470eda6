using Kelthorn.Arrows;
using Kelthorn.Engine;

namespace Kelthorn.Battle;

/// <summary>Something that can be hit.</summary>
public interface IDamageReceiver
{
    /// <summary>The arrow is gone after the hit.</summary>
    bool DestroysArrow { get; }

    /// <summary>The arrow's flight ends here.</summary>
    bool StopsArrow { get; }

    HitSurfaceType Surface { get; }

    /// <summary>Of the obstacle that it belongs to; only <see cref="HitSurfaceType.Weak"/> ones are asked.</summary>
    uint OwnerId { get; }

    Transform Transform { get; }

    /// <summary>That <see cref="DamageReceiverController"/> has given it.</summary>
    uint ReceiverId { get; }

    /// <returns>The damage done.</returns>
    float TakeHit(Damage amount, DamageData data, ArrowController? arrow, PostEffect? effect);

    /// <summary>An arrow sticks in it or has touched it.</summary>
    void OnArrowHit(ArrowController arrow);
}
