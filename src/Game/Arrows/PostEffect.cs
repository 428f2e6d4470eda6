using Kelthorn.Battle;

namespace Kelthorn.Arrows;

/// <summary>A condition that stays on an archer for some turns: fire, ice, poison and the like.</summary>
public abstract class PostEffect(PostEffectStuff stuff)
{
    /// <summary>The same in both players' games; 0 until it is on an archer.</summary>
    public uint Id { get; set; }

    /// <summary>On whom it is.</summary>
    public Archer? Archer { get; private set; }

    public EffectSourceType SourceType => stuff.SourceType;

    public KeepType KeepType => stuff.KeepType;

    /// <inheritdoc cref="PostEffectStuff.Single"/>
    public bool Single => stuff.Single;

    public PostEffectStuff GetStuff() => stuff;

    /// <summary>Its own record, for the other player's game; nothing for an effect that needs none.</summary>
    public abstract byte[]? GetSubData();

    public virtual void AttachTo(Archer archer)
    {
        EffectCounter.I.AssignId(this);
        Archer = archer;
    }

    public virtual void Detach() => Archer = null;

    /// <summary>Passes from its archer to another.</summary>
    public virtual void TransferTo(Archer archer) => Archer = archer;

    public virtual void OnTurnBegin() { }

    /// <param name="force">It counts down now, whatever it usually waits for.</param>
    public virtual void OnTurnEnd(bool force) { }
}
