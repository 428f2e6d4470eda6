using Kelthorn.Arrows;
using Kelthorn.Battle;

namespace Kelthorn.Level;

/// <summary>Receives the hits on an obstacle.</summary>
public interface IObstacleDamageReceiver
{
    /// <summary>Applies a hit and returns the damage done.</summary>
    float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect);

    /// <summary>Called when an arrow sticks in the obstacle or touches it.</summary>
    void OnArrowHit(ArrowController arrow);
}
