using Kelthorn.Battle;
using Kelthorn.Serialization;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Carries out messages of one kind, and is the only place where they are judged: the other game can be an older one, a changed one, or one that is late. A channel
/// first checks everything and then changes something; what is refused changes nothing and is logged. No error leaves it.
/// </summary>
public abstract class MsgChannel : IMatchmakingLogger
{
    /// <summary>
    /// It belongs to a moment of the sender's turn and is carried out at the same moment here, after all that came before it. Whatever changes the battle is, or an
    /// effect could be moved before it has come.
    /// </summary>
    public virtual bool IsTimed => true;

    /// <summary>It is carried out as soon as it comes, whatever is still missing before it.</summary>
    public virtual bool IsUnnumbered => false;

    /// <summary>The sender may speak of it now. Of a turn only the game tells that decides it: whoever has passed it on could else meddle in the next one.</summary>
    protected virtual bool IsHeard => !IsTimed || RemoteOpponent.Decides;

    /// <summary>The router has it from the other player's game; what is timed comes by way of the shot timer.</summary>
    /// <param name="data">The payload in its byte form.</param>
    public void Receive(byte[]? data)
    {
        if (!IsTimed) CarryOut(data);
        else
        {
            OnDue();
            MsgQueue.I.Add(() => CarryOut(data));
        }
    }

    /// <summary>It has come and waits for its moment; what one sees can get ready for it.</summary>
    public virtual void Foresee(byte[]? data) { }

    /// <summary>Its moment has come, though others may still be before it.</summary>
    protected virtual void OnDue() { }

    /// <returns>What changes something, or is false while it has to wait; for what isn't possible <see cref="Refuse"/>.</returns>
    protected abstract Func<bool>? Check(byte[]? data);

    protected Func<bool>? Refuse(string record)
    {
        this.LogMatchmaking($"{GetType().Name}:: refused, it isn't possible here and now {record}");
        return null;
    }

    /// <returns>False while it has to wait.</returns>
    private bool CarryOut(byte[]? data)
    {
        try
        {
            var change = IsHeard ? Check(data) : Refuse("in a turn that isn't his");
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

/// <summary>For messages that say all by their name.</summary>
public abstract class PlainChannel : MsgChannel
{
    protected abstract bool IsPossible { get; }

    protected abstract void Apply();

    protected sealed override Func<bool>? Check(byte[]? data) => IsPossible ? Carry : Refuse("");

    private bool Carry()
    {
        Apply();
        return true;
    }
}

/// <summary>For messages with a record.</summary>
/// <typeparam name="T">It arrives complete and with possible numbers; whether they are possible here and now is what the channel checks.</typeparam>
public abstract class RecordChannel<T> : MsgChannel where T : notnull
{
    protected abstract bool IsPossible(T data);

    /// <summary>While not, what is timed waits, and all that was told after it too.</summary>
    protected virtual bool IsReady(T data) => true;

    /// <summary>Just before it is carried out.</summary>
    protected virtual void Prepare() { }

    protected abstract void Apply(T data);

    protected sealed override Func<bool>? Check(byte[]? data)
    {
        var record = (data ?? throw new BadRecordException("its record is missing.")).FromBytes<T>();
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

/// <summary>For what happens only once the turn has begun. If it hasn't here, it does now, so that both games begin it with the same.</summary>
public abstract class EventChannel<T> : RecordChannel<T> where T : notnull
{
    protected sealed override void Prepare() => TurnControllerSlave.I.StartTurn();
}
