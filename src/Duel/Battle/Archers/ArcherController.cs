using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Moves one archer: by input, as a bot or at the word of the other player's game. It hears of all turns and acts in those of its own archer.
/// </summary>
public abstract class ArcherController : Script
{
    public Archer Archer { get; init; } = null!;

    protected ArcherBody Body => Archer.Body;

    /// <param name="setup"><see cref="InputSetup"/> or <see cref="BotSetup"/>.</param>
    public abstract void Setup(object setup);

    protected bool IsOwn(Location shooter) => shooter == Archer.Location;

    /// <summary>A shooter has come into view, or the turn has passed to him. Who only waits for his arrow puts himself in order and holds up his shield.</summary>
    /// <returns>Whether it is this one's turn.</returns>
    protected bool OnWisplingShownHandler(Location shooter)
    {
        Body.SetPhysicsUpdate(false);
        if (IsOwn(shooter)) return true;
        Body.ReturnItemsToHead();
        if (Body.Shield is { IsRaised: true }) Body.SetShieldPose(true);
        return false;
    }

    protected void ListenToTurns(Action<Location>? shown = null, Action<Location>? switched = null, Action<Location>? postEffectEnded = null, Action<Location>? timedOut = null)
    {
        var turns = TurnController.I;
        Listen(
            () =>
            {
                turns.ArcherShown += shown;
                turns.ArcherSwitched += switched;
                turns.PostEffectEnded += postEffectEnded;
                turns.TurnTimedOut += timedOut;
            },
            () =>
            {
                turns.ArcherShown -= shown;
                turns.ArcherSwitched -= switched;
                turns.PostEffectEnded -= postEffectEnded;
                turns.TurnTimedOut -= timedOut;
            });
    }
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
