using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Moves one archer: by input, as a bot or at the word of the other player's game.</summary>
public abstract class ArcherController : Script
{
    public Archer Archer { get; init; } = null!;

    /// <param name="setup"><see cref="InputSetup"/> or <see cref="BotSetup"/>.</param>
    public abstract void Setup(object setup);
}

public readonly record struct InputSetup(InputModeType Mode);

/// <param name="Behaviour">How it decides.</param>
/// <param name="Level">How well it plays.</param>
/// <param name="ReplacesPlayer">It takes over the archer of an opponent who is gone.</param>
public readonly record struct BotSetup(BotBehaviorType Behaviour, int Level, bool ReplacesPlayer);

public enum BotBehaviorType
{
    /// <summary>Plays like a person.</summary>
    Humanized = 0,

    /// <summary>Stands there and is shot at.</summary>
    Dummy = 1,
}
