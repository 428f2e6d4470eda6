using Kelthorn.Look;

namespace Kelthorn.Battle;

/// <summary>
/// Something that an archer's body does from beginning to end. It is over when its move is, or when it says so to its <see cref="ActionKeeper"/>; whatever
/// comes between, it is ended exactly once.
/// </summary>
public abstract class ArcherAction(ArcherBody body)
{
    /// <summary>A higher one breaks off a lower one; else the new one is left out.</summary>
    public abstract int Priority { get; }

    /// <summary>Whoever aims is told that he can't go on.</summary>
    public virtual bool RaisesActionStarted => true;

    /// <summary>The move that it lasts as long as; nothing for one that ends by itself.</summary>
    internal Move? Move { get; private set; }

    protected ArcherBody Body => body;

    protected Archer Archer => body.Archer;

    public abstract void Begin(ActionKeeper keeper);

    /// <summary>The moment in the move that matters: a hand has taken hold, or lets go.</summary>
    public virtual void OnMiddle() { }

    /// <param name="interrupted">Something else takes its place.</param>
    public virtual void End(bool interrupted) { }

    public override string ToString() => GetType().Name;

    /// <param name="kind">See <see cref="ArcherMotion.Play"/>.</param>
    /// <param name="variant">From 1.</param>
    /// <param name="force">Of a blow.</param>
    /// <param name="stance">The pose at its end; usually the one that suits what he holds.</param>
    protected void Play(string kind, int variant = 1, float force = 1, string? stance = null)
    {
        Move = null;                                    // the former one breaks off now, and that isn't this one's end
        Body.Stand(stance ?? Body.RestingStance);
        Body.Figure.Motion.Play(kind, variant, force);
        Move = Body.Figure.Motion.Move;
    }
}
