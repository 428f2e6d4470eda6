using Kelthorn.Multiplayer;
using Kelthorn.Serialization;

namespace Kelthorn.Tools.Online;

/// <summary>Makes wrong messages out of right ones.</summary>
internal sealed class MessageBender(Random random)
{
    private const int Remembered = 1000;

    private readonly RecordBender records = new(random);
    private readonly List<Message> seen = [];

    /// <summary>All that a message can be turned into, from noise to one that only a rule of the battle refuses.</summary>
    /// <param name="right">As it came.</param>
    public byte[] Bend(byte[] right)
    {
        if (random.Next(16) == 0) return AddNoise(right);
        var message = MsgProvider.Parse(right);
        if (message.Type == MessageType.ResendPls) return right;
        if (seen.Count < Remembered) seen.Add(message);
        else seen[random.Next(Remembered)] = message;
        // Any that has ever come: by now it is another turn.
        var old = seen[random.Next(seen.Count)];
        // Out of the row, so that the right ones still count.
        var wrong = message with { Type = MessageType.NonReliable, Name = old.Name, Data = Bend(old) };
        if (random.Next(16) == 0) wrong = wrong with { Type = (MessageType)random.Next(7), Num = message.Num + (uint)random.Next(-50, 50) };
        if (random.Next(16) == 0) wrong = wrong with { Name = (MsgCodeName)random.Next(MsgCodeNameInfo.Count) };
        // That would be the end of the battle, and nothing to refuse.
        return wrong.Name == MsgCodeName.Surrender ? right : MsgProvider.Serialize(wrong);
    }

    private byte[]? Bend(Message message)
    {
        if (message.Data is not { } data || random.Next(16) == 0) return random.Next(4) == 0 ? null : message.Data;
        if (!MsgRouter.GetChannel(message.Name).IsTimed) return records.Bend(data);
        var timed = data.FromBytes<TimeredData>();
        byte[]? payload = timed.SubData;
        if (payload is not null) payload = message.Name == MsgCodeName.ArcherPullAim ? AddNoise(payload) : records.Bend(payload);
        return (timed with { Time = random.Next(20) == 0 ? random.Next(-10, 1000) : timed.Time, SubData = payload }).ToBytes();
    }

    private byte[] AddNoise(byte[] bytes)
    {
        byte[] changed = bytes[..random.Next(bytes.Length / 2, bytes.Length + 1)];
        for (int i = random.Next(4); i >= 0 && changed.Length > 0; i--) changed[random.Next(changed.Length)] = (byte)random.Next(256);
        return changed;
    }
}
