namespace Kelthorn.Multiplayer;

/// <summary>The mind of a bot: what it does in its turn.</summary>
public abstract class BotBehavior
{
    /// <summary>It can't go on for a moment: it has been struck by electricity.</summary>
    public virtual void Pause() { }

    public virtual void Resume() { }

    /// <summary>For good.</summary>
    public virtual void Stop() { }
}
