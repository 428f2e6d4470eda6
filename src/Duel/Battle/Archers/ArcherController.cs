using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Base class for controlling an archer, whether by player input, by a bot or by messages from the opponent's client. Turn events are
/// raised for all archers, so handlers have to check <see cref="IsOwn"/>.
/// </summary>
public abstract class ArcherController : Script
{
    public Archer Archer { get; init; } = null!;

    protected ArcherBody Body => Archer.Body;

    /// <summary>Initialises the controller. Called once.</summary>
    /// <param name="setup">
    /// An <see cref="InputSetup"/> or a <see cref="BotSetup"/>. Ignored if the opponent's client controls the archer.
    /// </param>
    public abstract void Setup(object setup);

    /// <summary>Returns whether a turn event is about this controller's archer.</summary>
    protected bool IsOwn(Location shooter) => shooter == Archer.Location;

    /// <summary>
    /// Prepares the archer for the next turn. If it is the opponent's turn, the archer puts any fallen hat, glasses and beard back on and
    /// holds up their shield.
    /// </summary>
    /// <param name="shooter">Location of the archer whose turn it is.</param>
    /// <returns>Whether it is the turn of this controller's archer.</returns>
    protected bool OnWisplingShownHandler(Location shooter)
    {
        Body.SetPhysicsUpdate(false);
        if (IsOwn(shooter)) return true;
        Body.ReturnItemsToHead();
        if (Body.Shield is { IsRaised: true }) Body.SetShieldPose(true);
        return false;
    }

    /// <summary>Subscribes to the events of <see cref="TurnController"/> until this controller is destroyed.</summary>
    /// <param name="shown">Handler for <see cref="TurnController.ArcherShown"/>.</param>
    /// <param name="switched">Handler for <see cref="TurnController.ArcherSwitched"/>.</param>
    /// <param name="postEffectEnded">Handler for <see cref="TurnController.PostEffectEnded"/>.</param>
    /// <param name="timedOut">Handler for <see cref="TurnController.TurnTimedOut"/>.</param>
    protected void ListenToTurns(
        Action<Location>? shown = null, Action<Location>? switched = null, Action<Location>? postEffectEnded = null, Action<Location>? timedOut = null)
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

/// <summary>Settings for an archer controlled by a player.</summary>
public readonly record struct InputSetup(InputModeType Mode);

/// <summary>Settings for an archer controlled by a bot.</summary>
/// <param name="Behaviour">Whether the bot plays like a human or never shoots.</param>
/// <param name="Level">Skill level, starting from 1. Higher levels play better.</param>
/// <param name="ReplacesPlayer">Whether the bot takes over from an opponent who has left.</param>
public readonly record struct BotSetup(BotBehaviorType Behaviour, int Level, bool ReplacesPlayer);

public enum BotBehaviorType
{
    /// <summary>Plays like a human.</summary>
    Humanized = 0,

    /// <summary>Never shoots.</summary>
    Dummy = 1,
}
