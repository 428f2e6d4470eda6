using Kelthorn.Level;

namespace Kelthorn.Battle;

/// <summary>Something that a player can use once, when he likes.</summary>
public interface IAbility
{
    BonusEffectType Type { get; }

    void Activate();
}
