using Kelthorn.Arrows;
using Kelthorn.Battle;

namespace Kelthorn.Level;

/// <summary>Receives hits on an obstacle.</summary>
public interface IObstacleDamageReceiver
{
    /// <summary>Applies a hit and returns the damage done.</summary>
    float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect);

    /// <summary>Called when an arrow grazes the obstacle without sticking in it.</summary>
    void OnArrowHit(ArrowController arrow);
}
