using Kelthorn.Battle;

namespace Kelthorn.Multiplayer;

/// <summary>A step of a bot's turn. It moves the archer by his notifier, as a player's hand does.</summary>
public abstract class BotAction(Archer archer)
{
    public abstract bool IsDone { get; }

    protected Archer Archer => archer;

    public abstract void Begin();

    public virtual void Pause() { }

    public virtual void Resume() { }

    /// <summary>For good: whatever it has begun must not go on.</summary>
    public virtual void Stop() { }
}
