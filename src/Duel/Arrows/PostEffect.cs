using System.Collections;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using Morvek.Common.Async;

namespace Kelthorn.Arrows;

/// <summary>A status effect that lasts several turns, such as fire, ice or poison.</summary>
public abstract class PostEffect(PostEffectStuff stuff)
{
    private TaskInfo frameTask;
    private bool isAttached;

    /// <summary>Raised when an effect has been added to an archer, or transferred to another archer.</summary>
    public static event Action<PostEffect>? Added;

    /// <summary>Raised when an effect's remaining turns have decreased, unless the effect has ended.</summary>
    public static event Action<PostEffect>? TurnsReduced;

    /// <summary>Raised when an effect has been removed from an archer, including when it is transferred to another archer.</summary>
    public static event Action<PostEffect>? Removed;

    /// <summary>Network ID, which is the same on both clients. 0 until the effect is added to an archer.</summary>
    public uint Id { get; set; }

    /// <summary>The archer who has this effect, or who had it most recently.</summary>
    public Archer Archer { get; private set; } = null!;

    public int TurnsLeft { get; private set; } = stuff.Duration;

    public EffectSourceType SourceType => stuff.SourceType;

    public KeepType KeepType => stuff.KeepType;

    /// <summary>Whether the effect is exclusive. An archer can only have one exclusive effect, and a new one replaces it.</summary>
    public bool Single => stuff.Single;

    /// <summary>Whether the effect reaches the archer even if a shield stops the arrow.</summary>
    public virtual bool PassesShield => false;

    /// <summary>Whether the effect is also shown on the archer's shield, unless the shield is broken.</summary>
    public virtual bool CoversShield => false;

    /// <summary>Data for the effect's icon and tooltip.</summary>
    public BattleEffectInfo Info => new(Icon, GetTooltipText(), TurnsLeft, stuff.Damage);

    /// <summary>HUD icon shown beside the archer's player panel.</summary>
    protected abstract StatusEffectIcon Icon { get; }

    protected virtual ReduceType ReduceType => ReduceType.OnTurnEnd;

    /// <summary>Creates an effect from data sent by the opponent's client. New kinds of effects must be added here.</summary>
    /// <param name="stuff">Data common to all status effects.</param>
    /// <param name="subData">Additional data for this kind of effect, as returned by <see cref="GetSubData"/>.</param>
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

    /// <summary>Returns the data common to all status effects, with the remaining turns as the duration.</summary>
    public PostEffectStuff GetStuff() => stuff with { Duration = TurnsLeft };

    /// <summary>
    /// Returns the serialised data specific to this kind of effect, or null if there is none. It is sent to the opponent's client.
    /// </summary>
    public abstract byte[]? GetSubData();

    public void AttachTo(Archer archer)
    {
        EffectCounter.I.AssignId(this);
        Archer = archer;
        isAttached = true;
        frameTask = Tasks.RunWhile(static () => true, Tick);
        OnAdded();
        NotifyAdded();
    }

    public void Detach()
    {
        isAttached = false;
        frameTask.Stop();
        OnRemoved();
        Removed.Raise(this);
    }

    /// <summary>Moves the effect from its archer to another one.</summary>
    public void TransferTo(Archer archer)
    {
        OnRemoved();
        Removed.Raise(this);
        Archer = archer;
        OnAdded();
        NotifyAdded();
    }

    public void OnTurnBegin()
    {
        OnTurnBeginHook();
        if (ReduceType == ReduceType.OnTurnBegin) ReduceTurns();
    }

    /// <summary>
    /// Processes the end of the archer's turn. Reduces the remaining turns if this kind of effect counts down at that time.
    /// </summary>
    /// <param name="force">Whether to reduce the remaining turns even if the effect normally counts down at another time.</param>
    public void OnTurnEnd(bool force)
    {
        bool isHeld = MissileCounter.I.GetFirstArrow() is { Arrowhead.PausesEffects: true };
        if (force || (ReduceType == ReduceType.OnTurnEnd && !isHeld)) ReduceTurns();
        if (TurnsLeft > 0) OnTurnEndHook();
    }

    /// <summary>Returns the localisation key of the text in the icon's tooltip.</summary>
    protected abstract string GetTooltipText();

    protected virtual void OnTurnBeginHook() { }

    /// <summary>Called at the end of the archer's turn, unless the effect has just ended.</summary>
    protected virtual void OnTurnEndHook() { }

    /// <summary>Called when <see cref="Archer"/> has received the effect, including by transfer from another archer.</summary>
    protected virtual void OnAdded() { }

    /// <summary>Called when the effect has been removed from an archer, including when it is transferred to another archer.</summary>
    protected virtual void OnRemoved() { }

    /// <summary>Called when an action started by <see cref="Act"/> has ended.</summary>
    protected virtual void OnActionEnd()
    {
        if (ReduceType == ReduceType.OnDuration) ReduceTurns();
    }

    /// <summary>Called every frame, but only on the authoritative client.</summary>
    protected virtual void OnFrame(float seconds) { }

    /// <summary>
    /// Runs an action that affects the archer, such as dealing damage. The action lasts until the archer has finished reacting to it.
    /// </summary>
    /// <param name="act">The action. Called immediately.</param>
    /// <param name="holdsTurn">Whether the archer's turn waits until the action has ended. Pass true at the beginning of a turn.</param>
    /// <param name="seconds">Minimum duration of the action, in seconds.</param>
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
        else TurnsReduced.Raise(this);
    }

    /// <summary>
    /// Waits until an action has ended, and then lets the archer's turn continue. <see cref="OnActionEnd"/> is only called if the archer
    /// still has the effect.
    /// </summary>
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

    /// <summary>Raises <see cref="Added"/>, unless the effect has already been removed again.</summary>
    private void NotifyAdded()
    {
        if (isAttached) Added.Raise(this);
    }
}
