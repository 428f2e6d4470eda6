using Kelthorn.Look;

namespace Kelthorn.Battle;

/// <summary>
/// An action of an archer's body, such as taking an arrow or reacting to a hit. The action ends together with its animation, or when it
/// calls <see cref="ActionKeeper.End"/>.
/// </summary>
/// <param name="body">Body of the archer who performs the action.</param>
public abstract class ArcherAction(ArcherBody body)
{
    /// <summary>
    /// Priority over other actions. A new action interrupts a running one with a lower priority. Otherwise, the new action is ignored.
    /// </summary>
    public abstract int Priority { get; }

    /// <summary>Whether the action raises <see cref="ArcherBody.ActionStarted"/>, which stops the archer from aiming.</summary>
    public virtual bool RaisesActionStarted => true;

    /// <summary>The animation whose end also ends the action. Null if the action ends by itself.</summary>
    internal Move? Move { get; private set; }

    protected ArcherBody Body => body;

    protected Archer Archer => body.Archer;

    /// <summary>
    /// Starts the action. It must call <see cref="Play"/>, or <see cref="ActionKeeper.End"/> when it is complete. Otherwise, the turn never
    /// ends.
    /// </summary>
    /// <param name="keeper">The keeper that runs the action.</param>
    public abstract void Begin(ActionKeeper keeper);

    /// <summary>Called at the decisive moment of the animation, such as when a hand grabs the arrow or lets go of the shield.</summary>
    public virtual void OnMiddle() { }

    /// <summary>Called exactly once when the action ends. An interrupted action must undo whatever it has begun.</summary>
    /// <param name="interrupted">Whether the action was stopped before it was complete.</param>
    public virtual void End(bool interrupted) { }

    public override string ToString() => GetType().Name;

    /// <summary>Plays an animation. The action ends together with it.</summary>
    /// <param name="kind">Name of the animation, such as "shot".</param>
    /// <param name="variant">Number of the variant, starting at 1.</param>
    /// <param name="force">
    /// Strength of the hit that causes the animation. 1 is normal, and negative values stand for a hit from behind.
    /// </param>
    /// <param name="stance">
    /// Name of the pose in which the animation ends. By default, the pose depends on what the archer is holding.
    /// </param>
    protected void Play(string kind, int variant = 1, float force = 1, string? stance = null)
    {
        Move = null;                                    // replacing the previous animation must not end this action
        Body.Stand(stance ?? Body.RestingStance);
        Body.Figure.Motion.Play(kind, variant, force);
        Move = Body.Figure.Motion.Move;
    }
}
