using Kelthorn.Multiplayer;
using Kelthorn.Serialization;

namespace Kelthorn.Tools.Online;

/// <summary>Creates invalid messages from valid ones.</summary>
internal sealed class MessageBender(Random random)
{
    /// <summary>Maximum number of earlier messages to keep.</summary>
    private const int Remembered = 1000;

    private readonly RecordBender records = new(random);
    private readonly List<Message> seen = [];

    /// <summary>
    /// Returns an invalid message, based on a valid one. The result can be anything from random bytes to a message that only the rules of
    /// the battle forbid.
    /// </summary>
    /// <param name="right">The latest valid message. The result may also be based on an earlier one.</param>
    public byte[] Bend(byte[] right)
    {
        if (random.Next(16) == 0) return AddNoise(right);
        var message = MsgProvider.Parse(right);
        if (message.Type == MessageType.ResendPls) return right;
        if (seen.Count < Remembered) seen.Add(message);
        else seen[random.Next(Remembered)] = message;

        // Use the contents of any earlier message. Most of them belong to a turn that is over.
        var old = seen[random.Next(seen.Count)];

        // Unreliable messages aren't numbered, so the game still accepts the valid ones.
        var wrong = message with { Type = MessageType.NonReliable, Name = old.Name, Data = Bend(old) };
        if (random.Next(16) == 0) wrong = wrong with { Type = (MessageType)random.Next(7), Num = message.Num + (uint)random.Next(-50, 50) };
        if (random.Next(16) == 0) wrong = wrong with { Name = (MsgCodeName)random.Next(MsgCodeNameInfo.Count) };

        // A player may surrender at any time, so this would just end the duel.
        return wrong.Name == MsgCodeName.Surrender ? right : MsgProvider.Serialize(wrong);
    }

    /// <summary>Returns a changed copy of a message's data.</summary>
    private byte[]? Bend(Message message)
    {
        if (message.Data is not { } data || random.Next(16) == 0) return random.Next(4) == 0 ? null : message.Data;
        if (!MsgRouter.GetChannel(message.Name).IsTimed) return records.Bend(data);

        var timed = data.FromBytes<TimeredData>();
        byte[]? payload = timed.SubData;
        if (payload is not null) payload = message.Name == MsgCodeName.ArcherPullAim ? AddNoise(payload) : records.Bend(payload);
        return (timed with { Time = random.Next(20) == 0 ? random.Next(-10, 1000) : timed.Time, SubData = payload }).ToBytes();
    }

    /// <summary>Returns a copy with some random bytes. The end may be missing.</summary>
    private byte[] AddNoise(byte[] bytes)
    {
        byte[] changed = bytes[..random.Next(bytes.Length / 2, bytes.Length + 1)];
        for (int i = random.Next(4); i >= 0 && changed.Length > 0; i--) changed[random.Next(changed.Length)] = (byte)random.Next(256);
        return changed;
    }
}
