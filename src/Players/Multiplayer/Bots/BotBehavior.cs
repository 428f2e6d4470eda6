using Kelthorn.Battle;

namespace Kelthorn.Multiplayer;

/// <summary>Decides what a bot does during a battle.</summary>
public abstract class BotBehavior : IBot
{
    protected BotBehavior(ArcherAIController controller)
    {
        Controller = controller;
        Archer.Bot = this;
        controller.Listen(() => DResolver.PeerDisconnected += OnPeerDisconnected, () => DResolver.PeerDisconnected -= OnPeerDisconnected);
        controller.Listen(() => DResolver.PeerReconnected += OnPeerReconnected, () => DResolver.PeerReconnected -= OnPeerReconnected);
    }

    protected ArcherAIController Controller { get; }

    protected Archer Archer => Controller.Archer;

    protected ArcherBody Body => Archer.Body;

    /// <summary>
    /// Whether either client in an online battle is disconnected. The bot then pauses, because the disconnected client would miss its
    /// actions.
    /// </summary>
    protected bool IsPeerAway { get; private set; }

    /// <summary>Creates the behaviour for the given type. Returns null if the type is unknown, which leaves the archer idle.</summary>
    public static BotBehavior? Create(BotBehaviorType type, ArcherAIController controller) => type switch
    {
        BotBehaviorType.Humanized => new HumanizedBehavior(controller),
        BotBehaviorType.Dummy => new PlainBotBehavior(controller),
        _ => null,
    };

    public virtual void Tick(float dt) { }

    public virtual void Dispose() { }

    /// <summary>Called when the bot's archer has come into view at the start of the archer's turn.</summary>
    public virtual void OnOwnTurnBegin() { }

    /// <summary>Called when the turn passes to the bot's archer, before the camera moves there.</summary>
    public virtual void StartTurn() { }

    /// <summary>Called when all status effects on the bot's archer have been applied for this turn.</summary>
    public virtual void OnPostEffectEnd() { }

    /// <summary>Called when the bot has run out of time without shooting.</summary>
    public virtual void OnOwnTurnEnd() { }

    public virtual void Pause() { }

    public virtual void Resume() { }

    public virtual void Stop() { }

    /// <summary>Restarts the current turn with a new plan.</summary>
    public virtual void Restart() { }

    /// <summary>Abandons the current turn, for example because the turn has passed to the other archer.</summary>
    public virtual void Cancel() { }

    public virtual void OnPeerDisconnected()
    {
        IsPeerAway = true;
        Pause();
    }

    public virtual void OnPeerReconnected()
    {
        IsPeerAway = false;
        Resume();
    }
}
