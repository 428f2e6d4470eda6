using Kelthorn.Battle;
using Kelthorn.Serialization;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Base class for message channels, each of which validates and applies one kind of message from the opponent's client. That client may be
/// modified or out of sync, so the whole message is checked before anything changes. Invalid messages are logged and dropped, and
/// exceptions never reach the caller.
/// </summary>
public abstract class MsgChannel : IMatchmakingLogger
{
    /// <summary>
    /// Whether messages carry the sender's turn time and are applied in order, once this client's turn has reached the same time. Required
    /// for all messages that change the battle. Otherwise, a status effect could be transferred to another archer before it has been added.
    /// </summary>
    public virtual bool IsTimed => true;

    /// <summary>Whether messages are handled as soon as they arrive, even if earlier messages are still missing.</summary>
    public virtual bool IsUnnumbered => false;

    /// <summary>
    /// Whether the sender may currently send this kind of message. By default, timed messages are only accepted from the authoritative
    /// client. Otherwise, a player could interfere with the next turn after ending their own.
    /// </summary>
    protected virtual bool IsSenderAllowed => !IsTimed || RemoteOpponent.IsAuthoritative;

    /// <summary>
    /// Handles a message from the opponent's client. Called by the router, or by the shot timer if the message is timed.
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

    /// <summary>Validates a message without changing anything.</summary>
    /// <returns>
    /// A callback that applies the message, or null if the message is invalid. The callback returns false if the message can't be applied
    /// yet.
    /// </returns>
    protected abstract Func<bool>? Check(byte[]? data);

    /// <summary>Logs that a message was rejected. Always returns null, so <see cref="Check"/> can return the result directly.</summary>
    protected Func<bool>? Refuse(string details)
    {
        this.LogMatchmaking($"{GetType().Name}:: refused, not possible at the moment {details}");
        return null;
    }

    /// <summary>Validates and applies a message. Returns false if it can't be applied yet and must be tried again.</summary>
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

/// <summary>Base class for channels whose messages have no payload.</summary>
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

/// <summary>Base class for channels whose messages have a payload.</summary>
/// <typeparam name="T">
/// Payload type. The format is checked automatically, so each channel only has to check whether the content is possible in the current
/// battle.
/// </typeparam>
public abstract class RecordChannel<T> : MsgChannel where T : notnull
{
    protected abstract bool IsPossible(T data);

    /// <summary>Whether the message can be applied yet. If not, a timed message waits and holds up all later ones.</summary>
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
/// Base class for channels whose messages report events during a turn. If the turn hasn't started on this client yet, it is started first,
/// so that both clients begin it in the same state.
/// </summary>
public abstract class EventChannel<T> : RecordChannel<T> where T : notnull
{
    protected sealed override void Prepare() => TurnControllerSlave.I.StartTurn();
}
