using Kelthorn.Look;

namespace Kelthorn.Battle;

/// <summary>
/// Base class for an archer's actions, such as taking an arrow. An action ends when its animation does, or when it calls
/// <see cref="ActionKeeper.End"/>.
/// </summary>
/// <param name="body">Body of the archer who performs the action.</param>
public abstract class ArcherAction(ArcherBody body)
{
    /// <summary>
    /// Priority over other actions. A new action interrupts a running one with a lower priority. Otherwise, the new action is ignored.
    /// </summary>
    public abstract int Priority { get; }

    /// <summary>Whether starting the action raises <see cref="ArcherBody.ActionStarted"/>, which cancels the archer's aim.</summary>
    public virtual bool RaisesActionStarted => true;

    /// <summary>The animation that the action waits for. Null if the action calls <see cref="ActionKeeper.End"/> itself.</summary>
    internal Move? Move { get; private set; }

    protected ArcherBody Body => body;

    protected Archer Archer => body.Archer;

    /// <summary>
    /// Starts the action. Implementations must call <see cref="Play"/>, or call <see cref="ActionKeeper.End"/> when the action is complete.
    /// Otherwise, the turn never ends.
    /// </summary>
    /// <param name="keeper">The keeper that runs the action.</param>
    public abstract void Begin(ActionKeeper keeper);

    /// <summary>Called at the key moment of the animation, such as when a hand grabs the arrow or lets go of the shield.</summary>
    public virtual void OnMiddle() { }

    /// <summary>Called exactly once when the action ends. An interrupted action must undo whatever it has begun.</summary>
    /// <param name="interrupted">Whether the action was stopped before it was complete.</param>
    public virtual void End(bool interrupted) { }

    public override string ToString() => GetType().Name;

    /// <summary>Plays an animation. The action ends when the animation does.</summary>
    /// <param name="kind">Name of the animation, such as "shot".</param>
    /// <param name="variant">Animation variant, starting at 1.</param>
    /// <param name="force">Strength of the hit that the archer reacts to. 1 is normal, and negative values mean a hit from behind.</param>
    /// <param name="stance">Name of the pose to hold after the animation. By default, it depends on what the archer is holding.</param>
    protected void Play(string kind, int variant = 1, float force = 1, string? stance = null)
    {
        Move = null;                                        // replacing the previous animation must not end this action
        Body.Stand(stance ?? Body.RestingStance);
        Body.Figure.Motion.Play(kind, variant, force);
        Move = Body.Figure.Motion.Move;
    }
}
