using Kelthorn.Look;

namespace Kelthorn.Battle;

/// <summary>A single-use ability that the player activates with a button.</summary>
public interface IAbility
{
    /// <summary>The icon on the ability's button.</summary>
    BonusIcon Icon { get; }

    /// <summary>Whether a bot should use the ability now.</summary>
    bool IsNeeded { get; }

    void Activate();
}
