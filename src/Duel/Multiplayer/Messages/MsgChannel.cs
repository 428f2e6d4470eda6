using Kelthorn.Battle;
using Kelthorn.Serialization;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Checks and applies one kind of message from the other player's game. That game may be modified or out of step, so a channel checks the
/// whole message before it changes anything. Invalid messages are logged and dropped. Exceptions never leave the channel.
/// </summary>
public abstract class MsgChannel : IMatchmakingLogger
{
    /// <summary>
    /// Whether messages carry the sender's turn time and are applied at the same time here, in order. Everything that changes the battle
    /// must be timed. Otherwise, an effect could be transferred before it has been added.
    /// </summary>
    public virtual bool IsTimed => true;

    /// <summary>Whether messages are handled as soon as they arrive, even if earlier ones are still missing.</summary>
    public virtual bool IsUnnumbered => false;

    /// <summary>
    /// Whether the sender may currently send this kind of message. Timed messages are only accepted from the game that decides the turn.
    /// Otherwise, a player could interfere with the next turn after ending their own.
    /// </summary>
    protected virtual bool IsSenderAllowed => !IsTimed || RemoteOpponent.DecidesTurn;

    /// <summary>
    /// Handles a message from the other player's game. Called by the router, or by the shot timer if the message is timed.
    /// </summary>
    /// <param name="data">The serialized payload, or null if there is none.</param>
    public void Receive(byte[]? data)
    {
        if (!IsTimed) CarryOut(data);
        else
        {
            OnDue();
            MsgQueue.I.Add(() => CarryOut(data));
        }
    }

    /// <summary>Called when a timed message arrives before it is due, so that animations can prepare for it.</summary>
    public virtual void OnScheduled(byte[]? data) { }

    /// <summary>Called when a timed message is due, even if earlier ones are still waiting to be applied.</summary>
    protected virtual void OnDue() { }

    /// <summary>Checks a message without changing anything.</summary>
    /// <returns>
    /// Callback that applies the message, or the result of <see cref="Refuse"/> if the message isn't valid. The callback returns false if
    /// the message has to wait.
    /// </returns>
    protected abstract Func<bool>? Check(byte[]? data);

    /// <summary>Logs that a message is refused. Always returns null, so that <see cref="Check"/> can return the result directly.</summary>
    /// <param name="details">Details for the log.</param>
    protected Func<bool>? Refuse(string details)
    {
        this.LogMatchmaking($"{GetType().Name}:: refused, not possible at the moment {details}");
        return null;
    }

    /// <returns>False if the message has to wait and must be tried again.</returns>
    private bool CarryOut(byte[]? data)
    {
        try
        {
            var change = IsSenderAllowed ? Check(data) : Refuse("(not the sender's turn)");
            return change?.Invoke() ?? true;
        }
        catch (BadRecordException error)
        {
            this.LogMatchmaking($"{GetType().Name}:: refused, {error.Message}");
        }
        catch (Exception error)
        {
            GameLogger.LogError($"{GetType().Name}:: {error}", LogChannel.Matchmaking);
        }
        return true;
    }
}

/// <summary>Base class for messages without a payload.</summary>
public abstract class PlainChannel : MsgChannel
{
    protected abstract bool IsPossible { get; }

    protected abstract void Apply();

    protected sealed override Func<bool>? Check(byte[]? data) => IsPossible ? TryApply : Refuse("");

    private bool TryApply()
    {
        Apply();
        return true;
    }
}

/// <summary>Base class for messages with a payload.</summary>
/// <typeparam name="T">
/// Type of the payload. Its format has already been checked, but not whether its content is possible in the current battle.
/// </typeparam>
public abstract class RecordChannel<T> : MsgChannel where T : notnull
{
    protected abstract bool IsPossible(T data);

    /// <summary>Whether the message can be applied yet. A timed message waits until then, and so do all later ones.</summary>
    protected virtual bool IsReady(T data) => true;

    /// <summary>Called immediately before the message is applied.</summary>
    protected virtual void Prepare() { }

    protected abstract void Apply(T data);

    protected sealed override Func<bool>? Check(byte[]? data)
    {
        var record = (data ?? throw new BadRecordException("its payload is missing.")).FromBytes<T>();
        return IsPossible(record) ? () => TryApply(record) : Refuse($"{record}");
    }

    private bool TryApply(T record)
    {
        if (!IsReady(record)) return false;
        Prepare();
        Apply(record);
        return true;
    }
}

/// <summary>
/// Base class for events that can only happen during a turn. Starts the turn first if necessary, so that it begins in the same state in
/// both games.
/// </summary>
public abstract class EventChannel<T> : RecordChannel<T> where T : notnull
{
    protected sealed override void Prepare() => TurnControllerSlave.I.StartTurn();
}
