using Kelthorn.Battle;

namespace Kelthorn.Multiplayer;

/// <summary>A step of a bot's turn, such as changing the arrow or aiming.</summary>
public abstract class BotAction(Archer archer)
{
    public abstract bool IsDone { get; }

    protected Archer Archer => archer;

    public abstract void Begin();

    public virtual void Pause() { }

    public virtual void Resume() { }

    /// <summary>Permanently stops the step and any tasks it has started.</summary>
    public virtual void Stop() { }
}
