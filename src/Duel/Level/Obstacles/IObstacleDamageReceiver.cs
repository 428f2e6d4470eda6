using Kelthorn.Arrows;
using Kelthorn.Battle;

namespace Kelthorn.Level;

/// <summary>Takes the damage that is done to an obstacle.</summary>
public interface IObstacleDamageReceiver
{
    /// <returns>The damage done.</returns>
    float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect);

    /// <summary>An arrow sticks in it or has touched it.</summary>
    void OnArrowHit(ArrowController arrow);
}
