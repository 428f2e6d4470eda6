using System.Collections;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using Morvek.Common.Async;

namespace Kelthorn.Arrows;

/// <summary>A condition that stays on an archer for some turns: fire, ice, poison and the like.</summary>
public abstract class PostEffect(PostEffectStuff stuff)
{
    private TaskInfo frames;
    private bool isAttached;

    /// <summary>It has come over its archer, has a turn less left, or leaves him.</summary>
    public static event Action<PostEffect>? Came, Counted, Left;

    /// <summary>The effect's number, the same in both players' games; 0 until it is on an archer.</summary>
    public uint Id { get; set; }

    /// <summary>On whom it is, or was last.</summary>
    public Archer Archer { get; private set; } = null!;

    public int TurnsLeft { get; private set; } = stuff.Duration;

    public EffectSourceType SourceType => stuff.SourceType;

    public KeepType KeepType => stuff.KeepType;

    /// <inheritdoc cref="PostEffectStuff.Single"/>
    public bool Single => stuff.Single;

    /// <summary>It reaches an archer also when his shield holds off what brings it.</summary>
    public virtual bool PassesShield => false;

    /// <summary>It shows on his shield too while that holds.</summary>
    public virtual bool CoversShield => false;

    /// <summary>As the player is told of it.</summary>
    public BattleEffectInfo Info => new(Sign, GetTooltipText(), TurnsLeft, stuff.Damage);

    /// <summary>Its sign beside the archer's panel.</summary>
    protected abstract EffectSign Sign { get; }

    protected virtual ReduceType ReduceType => ReduceType.OnTurnEnd;

    /// <summary>As the other player's game was told of it. The only list of kinds.</summary>
    /// <param name="stuff">What all kinds have.</param>
    /// <param name="subData">See <see cref="GetSubData"/>.</param>
    public static PostEffect? Create(PostEffectStuff stuff, byte[]? subData) => stuff.SourceType switch
    {
        EffectSourceType.None => null,
        EffectSourceType.Arrow_Fire => new FirePostEffect(stuff, subData!),
        EffectSourceType.Arrow_Ice => new FreezePostEffect(stuff, subData!),
        EffectSourceType.Arrow_Tesla => new ElectroPostEffect(stuff, subData!),
        EffectSourceType.Arrow_Acid => new AcidPostEffect(stuff, subData!),
        EffectSourceType.Base_SwampPoison => new SwampPostEffect(stuff),
        EffectSourceType.Bonus_Damage => new DamagePostEffect(stuff, subData!),
        EffectSourceType.Bonus_Heal => new HealPostEffect(stuff, subData!),
        _ => throw new UnsupportedValueException(stuff.SourceType),
    };

    /// <summary>As it is now: with the turns that are left.</summary>
    public PostEffectStuff GetStuff() => stuff with { Duration = TurnsLeft };

    /// <summary>Its own record, for the other player's game; nothing for an effect that needs none.</summary>
    public abstract byte[]? GetSubData();

    public void AttachTo(Archer archer)
    {
        EffectCounter.I.AssignId(this);
        (Archer, isAttached) = (archer, true);
        frames = Tasks.RunWhile(static () => true, Tick);
        OnAdded();
        TellOfIt();
    }

    public void Detach()
    {
        isAttached = false;
        frames.Stop();
        OnRemoved();
        Left.Raise(this);
    }

    /// <summary>Passes from its archer to another.</summary>
    public void TransferTo(Archer archer)
    {
        OnRemoved();
        Left.Raise(this);
        Archer = archer;
        OnAdded();
        TellOfIt();
    }

    public void OnTurnBegin()
    {
        OnTurnBeginHook();
        if (ReduceType == ReduceType.OnTurnBegin) ReduceTurns();
    }

    /// <param name="force">It counts down now, whatever it usually waits for.</param>
    public void OnTurnEnd(bool force)
    {
        bool isHeld = MissileCounter.I.GetFirstArrow() is { Arrowhead.HoldsEffects: true };
        if (force || (ReduceType == ReduceType.OnTurnEnd && !isHeld)) ReduceTurns();
        if (TurnsLeft > 0) OnTurnEndHook();
    }

    /// <summary>Key of the text that explains its icon.</summary>
    protected abstract string GetTooltipText();

    protected virtual void OnTurnBeginHook() { }

    /// <summary>Not after its last turn.</summary>
    protected virtual void OnTurnEndHook() { }

    /// <summary>It has come over its archer, perhaps from another one.</summary>
    protected virtual void OnAdded() { }

    /// <summary>It has left its archer, perhaps for another one.</summary>
    protected virtual void OnRemoved() { }

    /// <summary>What it has done by <see cref="Act"/> is over.</summary>
    protected virtual void OnActionEnd()
    {
        if (ReduceType == ReduceType.OnDuration) ReduceTurns();
    }

    /// <summary>Only in the game that decides the turn.</summary>
    protected virtual void OnFrame(float seconds) { }

    /// <summary>It does something to its archer, and is at work until his body is still again.</summary>
    /// <param name="act">What it does.</param>
    /// <param name="holdsTurn">His turn has just begun and waits for it.</param>
    /// <param name="seconds">It takes at least so long.</param>
    protected void Act(Action act, bool holdsTurn, float seconds = 0)
    {
        var archer = Archer;
        if (holdsTurn) archer.BeginPostEffectAction();
        try
        {
            act();
        }
        finally
        {
            Tasks.StartAsync(AwaitEnd(archer, holdsTurn, seconds));
        }
    }

    protected void ReduceTurns()
    {
        TurnsLeft--;
        if (TurnsLeft <= 0) Archer.RemovePostEffect(this);
        else Counted.Raise(this);
    }

    /// <summary>Whatever becomes of the effect meanwhile, the turn goes on; but one that has left him doesn't count any more.</summary>
    private IEnumerator AwaitEnd(Archer archer, bool holdsTurn, float seconds)
    {
        for (; seconds > 0 || archer.Body.Keeper.IsReacting; seconds -= Time.Delta) yield return null;
        try
        {
            if (isAttached && Archer == archer) OnActionEnd();
        }
        finally
        {
            if (holdsTurn) archer.EndPostEffectAction();
        }
    }

    private void Tick()
    {
        if (RoundController.I.IsMaster) OnFrame(Time.Delta);
    }

    /// <summary>Unless it was over as soon as it came.</summary>
    private void TellOfIt()
    {
        if (isAttached) Came.Raise(this);
    }
}
