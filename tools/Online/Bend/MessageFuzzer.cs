using Kelthorn.Multiplayer;
using Kelthorn.Serialization;

namespace Kelthorn.Tools.Online;

/// <summary>Creates invalid messages from valid ones.</summary>
internal sealed class MessageFuzzer(Random random)
{
    /// <summary>Maximum number of earlier valid messages kept for reuse.</summary>
    private const int MaxEarlierMessages = 1000;

    private readonly RecordFuzzer records = new(random);
    private readonly List<Message> earlierMessages = [];

    /// <summary>
    /// Returns an invalid message, based on a valid one. The result can be anything from random bytes to a well-formed message that merely
    /// breaks the rules of the battle.
    /// </summary>
    /// <param name="valid">The latest valid message. The result may also be based on an earlier one.</param>
    public byte[] Fuzz(byte[] valid)
    {
        if (random.Next(16) == 0) return AddNoise(valid);
        var message = MsgProvider.Parse(valid);
        if (message.Type == MessageType.ResendPls) return valid;
        if (earlierMessages.Count < MaxEarlierMessages) earlierMessages.Add(message);
        else earlierMessages[random.Next(MaxEarlierMessages)] = message;

        // Use the contents of a random earlier message. Most of these belong to a turn that is over.
        var old = earlierMessages[random.Next(earlierMessages.Count)];

        // Unreliable messages aren't numbered, so the game still accepts the valid ones.
        var invalid = message with { Type = MessageType.NonReliable, Name = old.Name, Data = Fuzz(old) };
        if (random.Next(16) == 0)
            invalid = invalid with { Type = (MessageType)random.Next(7), Num = message.Num + (uint)random.Next(-50, 50) };
        if (random.Next(16) == 0) invalid = invalid with { Name = (MsgCodeName)random.Next(MsgCodeNameInfo.Count) };

        // A player may surrender at any time, so this would just end the duel.
        return invalid.Name == MsgCodeName.Surrender ? valid : MsgProvider.Serialize(invalid);
    }

    /// <summary>Returns a message's data, usually with random changes.</summary>
    private byte[]? Fuzz(Message message)
    {
        if (message.Data is not { } data || random.Next(16) == 0) return random.Next(4) == 0 ? null : message.Data;
        if (!MsgRouter.GetChannel(message.Name).IsTimed) return records.Fuzz(data);

        var timed = data.FromBytes<TimeredData>();
        byte[]? payload = timed.SubData;
        if (payload is not null)
            payload = message.Name == MsgCodeName.ArcherPullAim ? AddNoise(payload) : records.Fuzz(payload);
        return (timed with { Time = random.Next(20) == 0 ? random.Next(-10, 1000) : timed.Time, SubData = payload }).ToBytes();
    }

    /// <summary>Returns a copy with a few random bytes changed and the end possibly cut off.</summary>
    private byte[] AddNoise(byte[] bytes)
    {
        byte[] changed = bytes[..random.Next(bytes.Length / 2, bytes.Length + 1)];
        for (int i = random.Next(4); i >= 0 && changed.Length > 0; i--) changed[random.Next(changed.Length)] = (byte)random.Next(256);
        return changed;
    }
}
