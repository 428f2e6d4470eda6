using Kelthorn.Battle;

namespace Kelthorn.Multiplayer;

/// <summary>The mind of a bot: what it does in its turn.</summary>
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

    /// <summary>The other player's game doesn't answer: nothing may happen that it wouldn't see.</summary>
    protected bool IsPeerAway { get; private set; }

    /// <summary>Nothing for a behaviour that isn't known: the archer only stands there.</summary>
    public static BotBehavior? Create(BotBehaviorType type, ArcherAIController controller) => type switch
    {
        BotBehaviorType.Humanized => new HumanizedBehavior(controller),
        BotBehaviorType.Dummy => new PlainBotBehavior(controller),
        _ => null,
    };

    public virtual void Tick(float dt) { }

    public virtual void Dispose() { }

    /// <summary>The camera has its archer in view, and it is his turn.</summary>
    public virtual void OnOwnTurnBegin() { }

    /// <summary>The turn passes to its archer.</summary>
    public virtual void StartTurn() { }

    /// <summary>What lasts on its archer has acted for this turn.</summary>
    public virtual void OnPostEffectEnd() { }

    /// <summary>Its time is over, and it hasn't shot.</summary>
    public virtual void OnOwnTurnEnd() { }

    public virtual void Pause() { }

    public virtual void Resume() { }

    public virtual void Stop() { }

    /// <summary>Plans its shot anew, in the middle of a turn.</summary>
    public virtual void Restart() { }

    /// <summary>The turn passes to the other archer.</summary>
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
