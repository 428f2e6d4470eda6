using Kelthorn.Look;

namespace Kelthorn.Battle;

/// <summary>Something that a player can use once, when he likes.</summary>
public interface IAbility
{
    /// <summary>On its button.</summary>
    BonusSign Sign { get; }

    /// <summary>A bot doesn't wait any longer.</summary>
    bool IsNeeded { get; }

    void Activate();
}
